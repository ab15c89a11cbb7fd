import { translate } from '../../../core/language/translate.ts'
import { withinSentence } from '../../../core/language/withinSentence.ts'
import { fieldRowsToJson, isJsonSample, jsonToFieldRows } from '../../../model/bodyFields.ts'
import { bodyOf, errorCardOf, fieldIdPrefixOf } from '../../../model/formBodies.ts'
import { type JsonValidation, validateJson } from '../../../model/json/jsonValidation.ts'
import { keepUnsaid } from './keepUnsaid.ts'
import { type SampleImport, useSampleImport } from './useSampleImport.ts'

/** Makes the field table of a body from a pasted JSON sample. */
export function useJsonSampleImport(paste: SampleImport) {
  const targetLabel = jsonPasteTargetLabel(paste)
  return useSampleImport(paste, {
    targetLabel,
    textOf: ({ fields }) => {
      const { pretty } = fieldRowsToJson(fields)
      // A plain value is nothing that could be pasted here.
      return /^[[{]/.test(pretty) ? pretty : ''
    },
    read: (text) => {
      const validation = validateJson(text, { allowJsonLike: true })
      if (!validation.isValid) throw new Error(formatJsonErrorPosition(validation))
      const { parsed } = validation
      if (!isJsonSample(parsed)) {
        throw new Error(translate('루트가 객체 또는 배열인 JSON만 가져올 수 있습니다.'))
      }
      const fields = jsonToFieldRows(parsed, fieldIdPrefixOf(paste.target))
      if (fields.length === 0) {
        throw new Error(translate('테이블 초안으로 만들 속성이 없습니다.'))
      }
      return {
        body: { fields: keepUnsaid(fields, bodyOf(paste.form, paste.target).fields) },
        doneText: translate(
          '{0} 테이블 초안을 만들었습니다.{1} 필요한 필수 여부와 길이만 이어서 입력해 보세요.',
          {
            0: withinSentence(targetLabel),
            1: Array.isArray(parsed) ? translate(' 배열 루트는 [] 행으로 정리했습니다.') : '',
          },
        ),
      }
    },
    failedText: translate('JSON 형식을 해석하지 못했습니다.'),
  })
}

function jsonPasteTargetLabel({ form, target }: SampleImport): string {
  switch (target.type) {
    case 'request':
      return translate('요청 본문')
    case 'response':
      return translate('응답 본문')
    case 'errorResponse': {
      const code = errorCardOf(form, target)?.statusCode.trim()
      return code ? translate('오류 응답 ({0})', { 0: code }) : translate('오류 응답')
    }
  }
}

function formatJsonErrorPosition({ errorMessage, line, column }: JsonValidation): string {
  return line === null || column === null
    ? errorMessage
    : translate('{0} ({1}행 {2}열)', { 0: errorMessage, 1: line, 2: column })
}
