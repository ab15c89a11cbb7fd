import { GUIDE_BODY } from '../../../model/guide/guideBody.ts'
import { normalizeGuideHtml } from '../../../model/guide/guideHtml.ts'
import { parseGuideHtml } from '../../../model/guide/parseGuideHtml.ts'

export interface Guide {
  /** Sanitised; empty when there is nothing to see. */
  readonly html: string
  /** Null for a text that the parser gave up. */
  readonly root: Element | null
}

export type GuideReader = (text: string, owner: 'category' | 'document') => Guide

/** Cleans each text once: all documents of a category bring its guide along, in every pass. */
export function createGuideReader(): GuideReader {
  const known = { category: new Map<string, Guide>(), document: new Map<string, Guide>() }
  return (text, owner) => {
    let guide = known[owner].get(text)
    if (!guide) {
      const html = normalizeGuideHtml(text, owner === 'document' ? GUIDE_BODY : {}).trim()
      guide = { html, root: parseGuideHtml(html) }
      known[owner].set(text, guide)
    }
    return guide
  }
}
