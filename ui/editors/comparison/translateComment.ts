import { translate } from '../../core/language/translate.ts'

const SYSTEM_BEGINNING =
  /^(?:(?:OpenAPI|Postman) 가져오기(?: · |$)|Git 자동 승인 · |Git에서 삭제된 API · |AI 도우미 제안 반영: |Applied from the AI assistant: )/

/**
 * Those that the system wrote itself are source texts, and so are the parts that they name. What people
 * wrote stays as it is, even where it is a word that the interface also uses.
 */
export function translateComment(comment: string): string {
  if (!SYSTEM_BEGINNING.test(comment)) return comment
  const [, origin = comment, sections] = /^(.*) · 직접 고친 내용 대체: (.*)$/s.exec(comment) ?? []
  if (sections === undefined) return translateOrigin(comment)
  return translate('{0} · 직접 고친 내용 대체: {1}', {
    0: translateOrigin(origin),
    1: sections
      .split(', ')
      .map((section) => translate(section))
      .join(', '),
  })
}

function translateOrigin(comment: string): string {
  switch (comment) {
    case 'OpenAPI 가져오기':
      return translate('OpenAPI 가져오기::state')
    case 'Postman 가져오기':
      return translate('Postman 가져오기::state')
    default:
      return translate(comment)
  }
}
