import { fill } from '../base/text.ts'

/** Of a version in which a file's text took the place of what people had changed in these sections. */
export function withReplacedEdits(comment: string, sections: readonly string[]): string {
  if (sections.length === 0) return comment
  return fill('{0} · 직접 고친 내용 대체: {1}', comment, sections.join(', '))
}
