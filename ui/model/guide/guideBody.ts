import { guideHtmlToStore } from './guideHtml.ts'

/** What the body of a `TEXT` document may hold. */
export const GUIDE_BODY = { allowTables: true, allowStructuredBlocks: true } as const

/** The body as a save sends it. It may be unsafe (`guideHtmlToStore`): never show it. */
export function guideBodyToStore(body: string): string {
  const known = recent.find((entry) => entry.body === body)
  return remember(known ?? { body, stored: guideHtmlToStore(body, GUIDE_BODY) })
}

/** The body made of normalised sections. It is normalised as it stands, and stored so. */
export function joinGuideSections(sections: readonly string[]): string {
  // `join` would copy the whole guide at each key; a sum only points at its parts.
  const body = sections.reduce((sum, section) => sum + section, '')
  return remember({ body, stored: body })
}

interface KnownBody {
  readonly body: string
  readonly stored: string
}

/** After each key a page asks what the typed and the saved body would be stored as. */
let recent: readonly KnownBody[] = []
const MOST_REMEMBERED = 8

function remember(entry: KnownBody): string {
  recent = [entry, ...recent.filter((other) => other !== entry)].slice(0, MOST_REMEMBERED)
  return entry.stored
}
