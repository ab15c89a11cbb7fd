import { translate } from '../../core/language/translate.ts'
import { keepList } from '../../model/keepList.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { pathPlaceholder, replacePathParams } from '../../model/request/pathTemplate.ts'
import type { ErrorResponseEditRow } from '../../model/rows.ts'

export const KEY_NAMING_STYLES = [
  { value: 'camel', label: 'camelCase', example: 'userName' },
  { value: 'pascal', label: 'PascalCase', example: 'UserName' },
  { value: 'snake', label: 'snake_case', example: 'user_name' },
  { value: 'kebab', label: 'kebab-case', example: 'user-name' },
  { value: 'constant', label: 'CONSTANT_CASE', example: 'USER_NAME' },
] as const

export type KeyNamingStyle = (typeof KEY_NAMING_STYLES)[number]['value']

export interface KeyNameChange {
  readonly id: string
  /** Where the key lives. */
  readonly section: string
  readonly before: string
  readonly after: string
}

export function keyNamingStyleLabel(style: KeyNamingStyle): string {
  return KEY_NAMING_STYLES.find(({ value }) => value === style)?.label ?? style
}

/** What `applyKeyNaming` would rename, in the order of the document. */
export function collectKeyNameChanges(form: DocumentForm, style: KeyNamingStyle): KeyNameChange[] {
  const changesOf = (prefix: string, section: string, rows: readonly NamedRow[]) =>
    rows.flatMap((row) => {
      const before = nameOf(row)
      const after = convertKeyPath(before, style)
      return after === before ? [] : { id: `${prefix}-${row.id}`, section, before, after }
    })
  return [
    ...changesOf('path', translate('경로 파라미터'), form.pathParams),
    ...changesOf('query', translate('쿼리 파라미터'), form.queryParams),
    ...changesOf('request', translate('요청 본문'), form.requestBodyFields),
    ...changesOf('response', translate('성공 응답'), form.responseFields),
    ...form.errorResponses.flatMap((card, index) =>
      changesOf(`error-${card.id}`, errorSection(card, index), card.fields),
    ),
  ]
}

/** The form with the names of its parameters and JSON fields in one style. Those of headers follow HTTP. */
export function applyKeyNaming(form: DocumentForm, style: KeyNamingStyle): DocumentForm {
  const pathParams = convertRows(form.pathParams, style)
  const errorResponses = form.errorResponses.map((card) => {
    const fields = convertRows(card.fields, style)
    return fields === card.fields ? card : { ...card, fields }
  })
  return {
    ...form,
    // All placeholders at once: the new name of one may be the old name of the next.
    endpointTemplate:
      pathParams === form.pathParams
        ? form.endpointTemplate
        : replacePathParams(form.endpointTemplate, (name) =>
            pathPlaceholder(convertKeyPath(name, style)),
          ),
    pathParams,
    queryParams: convertRows(form.queryParams, style),
    requestBodyFields: convertRows(form.requestBodyFields, style),
    responseFields: convertRows(form.responseFields, style),
    errorResponses: keepList(form.errorResponses, errorResponses),
  }
}

/** What the editor says after a conversion. */
export function keyNamingNote(count: number, style: KeyNamingStyle): string {
  return translate('{0}개 키 이름을 {1}로 변환했습니다. 저장해야 반영됩니다.', {
    0: count,
    1: keyNamingStyleLabel(style),
  })
}

/** Dots and brackets stay in place: `items[0].item_id` is three names. */
export function convertKeyPath(name: string, style: KeyNamingStyle): string {
  if (!name.trim()) return name
  return name.replace(/[^.[\]]+/g, (piece) => convertKeyName(piece, style))
}

function convertKeyName(name: string, style: KeyNamingStyle): string {
  // Of "+1" and "-1" only the same digit would be left.
  if (!/\p{L}/u.test(name)) return name.trim()
  const words = splitKeyWords(name).map((word) => word.toLowerCase())
  switch (style) {
    case 'camel':
      return words.map((word, index) => (index === 0 ? word : capitalizeWord(word))).join('')
    case 'pascal':
      return words.map(capitalizeWord).join('')
    case 'snake':
      return words.join('_')
    case 'kebab':
      return words.join('-')
    case 'constant':
      return words.join('_').toUpperCase()
  }
}

/** Digits and the letters of scripts without capitals count as small letters. */
const SMALL = String.raw`[\p{Ll}\p{Lm}\p{Lo}\p{M}\p{N}]`
const WORD_BORDER = new RegExp(
  String.raw`(?<=\p{Lu})(?=\p{Lu}${SMALL})|(?<=${SMALL})(?=\p{Lu})|[^\p{L}\p{M}\p{N}]+`,
  'u',
)

function splitKeyWords(name: string): string[] {
  return name.split(WORD_BORDER).filter((word) => word !== '')
}

function capitalizeWord(word: string): string {
  return word.replace(/^./u, (first) => first.toUpperCase())
}

type NamedRow = { readonly id: string } & ({ readonly key: string } | { readonly name: string })

function nameOf(row: NamedRow): string {
  return 'key' in row ? row.key : row.name
}

function convertRows<Row extends NamedRow>(
  rows: readonly Row[],
  style: KeyNamingStyle,
): readonly Row[] {
  const converted = rows.map((row) => {
    const name = convertKeyPath(nameOf(row), style)
    if (name === nameOf(row)) return row
    return 'key' in row ? { ...row, key: name } : { ...row, name }
  })
  return keepList(rows, converted)
}

function errorSection({ statusCode }: ErrorResponseEditRow, index: number): string {
  const code = statusCode.trim()
  return code
    ? translate('{0} 오류 응답', { 0: code })
    : translate('오류 응답 {0}', { 0: index + 1 })
}
