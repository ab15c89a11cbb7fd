import { translate } from '../../core/language/translate.ts'
import { fieldRowsToJson, jsonToFieldRows } from '../bodyFields.ts'
import { isPlainObject } from '../json/jsonText.ts'
import { type JsonValidation, validateJson } from '../json/jsonValidation.ts'
import type { ErrorResponseEditRow, FieldEditRow } from '../rows.ts'
import type { PageStatus } from './pageStatus.ts'
import {
  changeErrorCard,
  findErrorCard,
  type SampleImportTarget,
  useSampleImport,
} from './useSampleImport.ts'

interface JsonSamplePage extends PageStatus {
  readonly requestBodyFields: readonly FieldEditRow[]
  readonly responseFields: readonly FieldEditRow[]
  readonly errorResponses: readonly ErrorResponseEditRow[]
  readonly setRequestBodyRaw: (text: string) => void
  readonly setRequestBodyFields: (fields: readonly FieldEditRow[]) => void
  readonly setResponseFields: (fields: readonly FieldEditRow[]) => void
  readonly setErrorResponses: (cards: readonly ErrorResponseEditRow[]) => void
}

/** Makes the field table of a body from a pasted JSON sample. */
export function useJsonSampleImport(page: JsonSamplePage) {
  const { dialog, open } = useSampleImport(page, {
    labelOf: (target) => jsonPasteTargetLabel(target, page.errorResponses),
    currentText: (target) => fieldRowsToJson(fieldsOf(page, target)).pretty,
    replaceBody: (target, text) => {
      const validation = validateJson(text, { allowJsonLike: true })
      if (!validation.isValid) throw new Error(formatJsonErrorPosition(validation))
      const { parsed, pretty } = validation
      const sample = Array.isArray(parsed) ? { items: parsed } : parsed
      if (!isPlainObject(sample)) {
        throw new Error(translate('루트가 객체 또는 배열인 JSON만 가져올 수 있습니다.'))
      }
      const fields = jsonToFieldRows(sample, target.type === 'request' ? 'body' : 'response')
      if (fields.length === 0) {
        throw new Error(translate('테이블 초안으로 만들 속성이 없습니다.'))
      }
      setFields(page, target, fields, pretty)
      return {
        documentText: translate(
          '{0} 테이블 초안을 만들었습니다.{1} 필요한 필수 여부와 길이만 이어서 입력해 보세요.',
          {
            0: jsonPasteTargetLabel(target, page.errorResponses),
            1: Array.isArray(parsed) ? translate(' 배열 루트는 items 행으로 정리했습니다.') : '',
          },
        ),
        navigationText: translate('JSON 본문 구조를 테이블 초안으로 불러왔습니다.'),
      }
    },
    failedText: () => translate('JSON 형식을 해석하지 못했습니다.'),
  })
  return { dialog, handleOpenJsonImport: open }
}

function fieldsOf(page: JsonSamplePage, target: SampleImportTarget): readonly FieldEditRow[] {
  switch (target.type) {
    case 'request':
      return page.requestBodyFields
    case 'response':
      return page.responseFields
    case 'errorResponse':
      return findErrorCard(page.errorResponses, target)?.fields ?? []
  }
}

function setFields(
  page: JsonSamplePage,
  target: SampleImportTarget,
  fields: readonly FieldEditRow[],
  sampleText: string,
): void {
  switch (target.type) {
    case 'request':
      // The sample keeps its own root here, also a list.
      page.setRequestBodyRaw(sampleText)
      page.setRequestBodyFields(fields)
      break
    case 'response':
      page.setResponseFields(fields)
      break
    case 'errorResponse':
      page.setErrorResponses(changeErrorCard(page.errorResponses, target.cardId, { fields }))
      break
  }
}

function jsonPasteTargetLabel(
  target: SampleImportTarget,
  cards: readonly ErrorResponseEditRow[],
): string {
  switch (target.type) {
    case 'request':
      return translate('요청 본문')
    case 'response':
      return translate('응답 본문')
    case 'errorResponse': {
      const code = findErrorCard(cards, target)?.statusCode.trim()
      return code ? translate('오류 응답 ({0})', { 0: code }) : translate('오류 응답')
    }
  }
}

function formatJsonErrorPosition({ errorMessage, line, column }: JsonValidation): string {
  return line === null || column === null
    ? errorMessage
    : translate('{0} ({1}행 {2}열)', { 0: errorMessage, 1: line, 2: column })
}
