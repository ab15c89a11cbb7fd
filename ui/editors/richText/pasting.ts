import { toStyledGuideHtml } from '../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../model/guide/parseGuideHtml.ts'

const MERGED_CELL = '[colspan]:not([colspan="1"]), [rowspan]:not([rowspan="1"])'

/** What the guide format allows of pasted HTML. */
export function cleanPastedHtml(html: string, allowTables: boolean): string {
  const pasted = parseGuideHtml(html)
  // The editor's own mark tells that copied items continue a list, and cleaning would remove it.
  const isOwn = pasted?.querySelector('[data-pm-slice]') && !pasted.querySelector(MERGED_CELL)
  // Without the `div`, a lone `b` or `img` would be taken for typed text.
  return isOwn ? html : toStyledGuideHtml(`<div>${html}</div>`, { allowTables })
}

export function cleanPastedText(text: string): string {
  return text.replaceAll('\r\n', '\n').replaceAll('\u00a0', ' ')
}
