import { BODY_FORMATS, type BodyFormat } from '../../../../contract/api/rows.ts'
import { SelectField } from '../../../core/components/SelectField.tsx'
import { TextAreaField } from '../../../core/components/TextField.tsx'
import { bodyFormatLabel } from '../../../core/display/documentLabels.ts'
import { isBodylessMethod } from '../../../core/display/httpMethod.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { JsonValidation } from '../../../model/json/jsonValidation.ts'
import { isContentType } from '../../../model/request/formBody.ts'
import { BODY_TYPES } from '../../../model/request/headers.ts'
import { JsonCodeEditor } from '../../jsonEditor/JsonCodeEditor.tsx'
import {
  createHeaderRow,
  type EndpointHeaderRow,
  type EndpointRequestRecord,
  type RequestEdit,
  rowsInUse,
  sendsBody,
} from '../requests/records.ts'

interface BodyProps {
  readonly request: EndpointRequestRecord
  readonly change: (edit: RequestEdit) => void
}

/** A body that is not sent keeps its text, which can't be changed meanwhile. */
export function BodyEditor({
  request,
  change,
  validation,
}: BodyProps & { readonly validation: JsonValidation }) {
  const t = useTranslator()
  const isSent = sendsBody(request)
  const text = {
    value: request.body,
    onChange: (body: string) => change(() => ({ body, sealedBody: undefined })),
  }
  if (request.bodyFormat === 'JSON') {
    return <JsonCodeEditor {...text} validation={validation} readOnly={!isSent} minHeight="24rem" />
  }
  return (
    <TextAreaField
      {...text}
      hideLabel
      className="app-test-text"
      label={t('요청 본문')}
      placeholder={isSent ? t('요청 본문') : t('본문 없음')}
      spellCheck={false}
      disabled={!isSent}
    />
  )
}

export function BodyFormatMenu({ request, change }: BodyProps) {
  const t = useTranslator()
  return (
    <SelectField
      className="app-test-format"
      hideLabel
      size="sm"
      label={t('요청 본문 포맷')}
      options={BODY_FORMATS.map((value) => ({ value, label: bodyFormatLabel(value) }))}
      value={request.bodyFormat}
      disabled={isBodylessMethod(request.method)}
      onChange={(bodyFormat) =>
        change((former) => ({ bodyFormat, headers: withBodyType(former, bodyFormat) }))
      }
    />
  )
}

/** Most servers refuse a body whose type no header names. That of the former format goes with it. */
function withBodyType(
  { headers, bodyFormat: former }: EndpointRequestRecord,
  format: BodyFormat,
): readonly EndpointHeaderRow[] {
  const isFormerType = (row: EndpointHeaderRow) =>
    row.enabled && isContentType(row) && former !== 'NONE' && row.value === BODY_TYPES[former]
  const others = headers.filter((row) => !isFormerType(row))
  if (format === 'NONE' || rowsInUse(others).some(isContentType)) return others
  return [...others, { ...createHeaderRow(), key: 'Content-Type', value: BODY_TYPES[format] }]
}
