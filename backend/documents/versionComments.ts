import { fill } from '../base/text.ts'

/** Of a version that an import wrote. */
export const IMPORT_COMMENTS = {
  OPENAPI: 'OpenAPI 가져오기',
  POSTMAN: 'Postman 가져오기',
} as const

/** Of a version that Git sync wrote. `origin` names branch, commit and the commit's title. */
export const gitVersionComment = (origin: string) => fill('Git 자동 승인 · {0}', origin)

/** Of a version in which a file's text took the place of what people had changed in these sections. */
export function withReplacedEdits(comment: string, sections: readonly string[]): string {
  if (sections.length === 0) return comment
  return fill('{0} · 직접 고친 내용 대체: {1}', comment, sections.join(', '))
}

const BEGINNINGS = [
  ...Object.values(IMPORT_COMMENTS).map((comment) => `${comment} · `),
  gitVersionComment(''),
]

/** Whether no person wrote it, but a file or a push. */
export function isCommentOfFile(comment: string): boolean {
  return BEGINNINGS.some((beginning) => `${comment} · `.startsWith(beginning))
}
