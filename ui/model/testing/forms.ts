import type { DocumentForm } from '../payload.ts'

/** A new API document, for tests and sheets. */
export function aDocumentForm(values: Partial<DocumentForm> = {}): DocumentForm {
  return {
    title: '',
    description: '',
    documentType: 'API',
    content: '',
    method: 'GET',
    endpointTemplate: '',
    pathParams: [],
    queryParams: [],
    headers: [],
    requestBodyFormat: 'NONE',
    requestXmlNodes: [],
    requestBodyFields: [],
    responseBodyFormat: 'NONE',
    responseXmlNodes: [],
    responseFields: [],
    errorResponses: [],
    ...values,
  }
}
