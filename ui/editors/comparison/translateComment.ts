import { translate } from '../../core/language/translate.ts'

/** Those that the system wrote itself are Korean source texts, and so are the parts that they name. */
export function translateComment(comment: string): string {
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
