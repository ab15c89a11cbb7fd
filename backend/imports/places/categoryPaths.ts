import type { Id } from '../../../contract/api/common.ts'
import { groupBy } from '../../base/groupBy.ts'
import { cut } from '../../base/text.ts'
import type { Origin } from '../../documents/origin.ts'
import { type ImportedOperation, LONGEST_NAME } from '../analysis.ts'
import type { ImportedFile } from '../file.ts'
import { sameApiAs } from '../sameApi.ts'
import { isSameAddress, mostCommonServer, publicAddress } from './addresses.ts'
import type { CategoryTree, KnownCategory } from './categoryTree.ts'

/** What tells to which API a document or draft belongs. */
export interface Placed extends Origin {
  readonly categoryId: Id | null
}

/**
 * Which categories of a workspace a file means by its names. A category at the top gives its address to all below it,
 * so one that belongs to another API is never chosen.
 */
export class CategoryPaths {
  readonly #tree: CategoryTree
  readonly #file: ImportedFile
  readonly #isSameApi: (origin: Origin) => boolean
  /** Also of the servers that only some operations have. */
  readonly #hosts: ReadonlySet<string | undefined>
  /** By the file's name for a category at the top: where most of what lies below it is called. */
  readonly #servers: ReadonlyMap<string, string | null>
  /** Whether all documents below a category at the top are of the file's API; missing where there are none. */
  readonly #isOfFileBelow: ReadonlyMap<Id | null, boolean>
  readonly #chosen = new Map<string, Choice>()

  constructor(tree: CategoryTree, file: ImportedFile, documents: readonly Placed[]) {
    this.#tree = tree
    this.#file = file
    this.#isSameApi = file.origin ? sameApiAs(file.origin) : () => true
    const servers = new Set(file.operations.map(({ serverUrl }) => serverUrl))
    this.#hosts = new Set([...servers].map((server) => publicAddress(server)?.host))
    const byName = groupBy(file.operations, (operation) => this.pathInFile(operation)[0] ?? '')
    this.#servers = new Map(
      [...byName].map(([name, below]) => [name, mostCommonServer(below, [file.serverUrl])]),
    )
    const byTop = groupBy(documents, ({ categoryId }) => tree.chain(categoryId).at(-1)?.id ?? null)
    this.#isOfFileBelow = new Map(
      [...byTop].map(([top, below]) => [
        top,
        below.every((document) => this.#isOfFileIn(top, document)),
      ]),
    )
  }

  /** Whether a document is one of the file's API. */
  isOfFile = (document: Placed): boolean => {
    const origin = this.#originOf(document)
    if (this.#isSameApi(origin)) return true
    return origin.apiTitle === null && this.#hosts.has(publicAddress(origin.apiServer)?.host)
  }

  /** The server of a few operations says nothing of a category that gives it to all others, too. */
  #isOfFileIn(top: Id | null, document: Placed): boolean {
    if (this.#isSameApi(this.#originOf(document))) return true
    return this.#tree.addressSource(document.categoryId)?.id !== top && this.isOfFile(document)
  }

  /** One that came from no file belongs to its address. */
  #originOf({ apiTitle, apiServer, categoryId }: Placed): Origin {
    if (apiTitle !== null || apiServer !== null) return { apiTitle, apiServer }
    return { apiTitle, apiServer: this.#tree.addressSource(categoryId)?.baseUrl ?? null }
  }

  pathInFile({ categoryPath }: ImportedOperation): readonly string[] {
    return categoryPath.length > 0 ? categoryPath : [this.#file.uncategorizedName]
  }

  find([top = '', ...below]: readonly string[]): KnownCategory | undefined {
    let found = this.#choose(top).category
    for (const name of below) found = found && this.#tree.named(found.id, name)[0]
    return found
  }

  /** The names as they stand in the workspace, or will. */
  namesOf([top, ...below]: readonly string[]): readonly string[] {
    return top === undefined ? [] : [this.#choose(top).name, ...below]
  }

  #choose(name: string): Choice {
    const known = this.#chosen.get(name)
    if (known) return known
    const ownName = nameWithTitle(name, this.#file.documentTitle)
    const named = this.#tree.named(null, name)
    const candidates = ownName === name ? named : [...named, ...this.#tree.named(null, ownName)]
    const category = candidates.find((candidate) => this.#fits(candidate, name))
    const choice = { category, name: category?.name ?? (named.length > 0 ? ownName : name) }
    this.#chosen.set(name, choice)
    return choice
  }

  #fits({ id, baseUrl }: KnownCategory, name: string): boolean {
    const server = this.#servers.get(name)
    if (!this.#file.origin || isSameAddress(baseUrl ?? '', server ?? '')) return true
    return this.#isOfFileBelow.get(id) ?? !baseUrl
  }
}

interface Choice {
  /** Missing when it has yet to be made. */
  readonly category: KnownCategory | undefined
  readonly name: string
}

function nameWithTitle(name: string, title: string): string {
  if (title.trim() === '') return name
  const addition = ` (${cut(title.trim(), LONGEST_NAME / 2)})`
  return `${cut(name, LONGEST_NAME - addition.length)}${addition}`
}
