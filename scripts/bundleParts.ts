import type { Rolldown } from 'vite'

type ModuleGraph = Rolldown.ChunkingContext

/**
 * Which modules travel in one file. Each file costs a reader a round trip, so what the same people need at once lies
 * together; what a single page needs stays with it.
 */
export const bundleParts: Rolldown.CodeSplittingOptions = {
  // A module's imports have all of its readers and perhaps more, so no two files wait for each other.
  includeDependenciesRecursively: false,
  groups: [
    { name: 'start', tags: ['$initial'], priority: 1 },
    { name: partOf, debugName: 'parts' },
  ],
}

/** They come from one module that knows them all, so nothing tells who needs which. */
const ICONS = /\/node_modules\/lucide-react\//
const PACKAGES = /\/node_modules\//
/** Larger than all that uses them, so whatever does stays with its readers. */
const LARGE_PACKAGES = /\/node_modules\/(?:@codemirror|@lezer|@tiptap)\//
/** Long texts of single pages, which some other pages quote. */
const WORDS = /\/site\/(?:content|blog|head)\//

/** Modules that load by themselves, by those who open them. */
const LINK = /\/site\/shareLink\//
const SITE = /\/site\/(?!shareLink\/)/
const TOOLS = /\/ui\/tools\/formatters\/pages\//
const APPLICATION = /\/ui\/(?!tools\/formatters\/pages\/)/
const FRAME = /\/ui\/shell\/App\.tsx$/

/** From what most people need to what few do; null for a file that its readers alone get. */
function partOf(id: string, graph: ModuleGraph): string | null {
  if (ICONS.test(id)) return 'signs'
  if (PACKAGES.test(id)) return null
  const imports = reach(id, (one) => graph.getModuleInfo(one)?.importedIds)
  if (imports.some((one) => LARGE_PACKAGES.test(one))) return null

  const starts = reach(id, (one) => graph.getModuleInfo(one)?.importers).filter(
    (one) => graph.getModuleInfo(one)?.dynamicImporters.length,
  )
  const isFor = (readers: RegExp) => starts.some((start) => readers.test(start))
  if (isFor(LINK)) return isFor(SITE) ? 'signs' : 'reading'
  if (isFor(SITE)) {
    if (isFor(APPLICATION) || isFor(TOOLS)) return 'common'
    return starts.length > 1 && !WORDS.test(id) ? 'site' : null
  }
  if (isFor(TOOLS)) return isFor(APPLICATION) ? 'tools' : null
  if (isFor(FRAME)) return 'App'
  return starts.length > 1 ? 'screens' : null
}

/** The module and all that it leads to. */
function reach(id: string, neighbours: (id: string) => readonly string[] | undefined): string[] {
  const seen = new Set([id])
  for (const next of seen) for (const neighbour of neighbours(next) ?? []) seen.add(neighbour)
  return [...seen]
}
