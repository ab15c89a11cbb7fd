import { translate } from '../../core/language/translate.ts'
import { createErrorResponseCard } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { syncPathParamRows } from '../../model/request/pathTemplate.ts'
import type { ErrorResponseEditRow } from '../../model/rows.ts'
import {
  buildSoapFaultSample,
  buildSoapRequestSample,
  buildSoapResponseSample,
} from './soapSamples.ts'

/** The document as a SOAP call. Its JSON rows stay, hidden, as do a title and a path of its own. */
export function applyXmlStarterTemplate(form: DocumentForm): DocumentForm {
  const endpointTemplate = form.endpointTemplate.trim()
    ? form.endpointTemplate
    : '/members/{memberId}/xml'
  return {
    ...form,
    title: form.title.trim() ? form.title : translate('회원 조회 XML API'),
    method: form.method === 'GET' ? 'POST' : form.method,
    endpointTemplate,
    pathParams: syncPathParamRows(endpointTemplate, form.pathParams),
    requestBodyFormat: 'XML',
    requestXmlNodes: buildSoapRequestSample(),
    responseBodyFormat: 'XML',
    responseXmlNodes: buildSoapResponseSample(),
    errorResponses: [withFaultSample(createErrorResponseCard())],
  }
}

/** The card as a SOAP fault; its own texts stay. */
export function withFaultSample(card: ErrorResponseEditRow): ErrorResponseEditRow {
  return {
    ...card,
    statusCode: card.statusCode.trim() || '400',
    title: card.title.trim() || translate('잘못된 요청'),
    description:
      card.description.trim() ||
      translate('필수 XML 노드가 누락되었거나 형식이 잘못된 경우 반환됩니다.'),
    xmlNodes: buildSoapFaultSample(),
  }
}
