// Request, response and each error card have a body of the same kind, in different places of the form.
import type { BodyFormat } from '../../contract/api/rows.ts'
import type { DocumentForm } from './payload.ts'
import type { ErrorResponseEditRow, FieldEditRow } from './rows.ts'
import { patchRow } from './rowTree.ts'
import type { XmlNode } from './xml/xmlNode.ts'

export type BodyTarget =
  | { readonly type: 'request' | 'response' }
  | { readonly type: 'errorResponse'; readonly cardId: string }

/** Holds both ways to write it: choosing another format loses nothing. */
export interface FormBody {
  readonly fields: readonly FieldEditRow[]
  readonly xmlNodes: readonly XmlNode[]
}

export function bodyOf(form: DocumentForm, target: BodyTarget): FormBody {
  switch (target.type) {
    case 'request':
      return { fields: form.requestBodyFields, xmlNodes: form.requestXmlNodes }
    case 'response':
      return { fields: form.responseFields, xmlNodes: form.responseXmlNodes }
    case 'errorResponse':
      return errorCardOf(form, target) ?? { fields: [], xmlNodes: [] }
  }
}

export function changeBody(
  form: DocumentForm,
  target: BodyTarget,
  patchOf: (body: FormBody) => Partial<FormBody>,
): DocumentForm {
  const body = bodyOf(form, target)
  const { fields, xmlNodes } = { ...body, ...patchOf(body) }
  switch (target.type) {
    case 'request':
      return { ...form, requestBodyFields: fields, requestXmlNodes: xmlNodes }
    case 'response':
      return { ...form, responseFields: fields, responseXmlNodes: xmlNodes }
    case 'errorResponse':
      return patchErrorCard(form, target.cardId, { fields, xmlNodes })
  }
}

export function patchErrorCard(
  form: DocumentForm,
  cardId: string,
  patch: Partial<ErrorResponseEditRow>,
): DocumentForm {
  return { ...form, errorResponses: patchRow(form.errorResponses, cardId, patch) }
}

/** Error responses have the format of the response body. */
export function bodyFormatOf(form: DocumentForm, target: BodyTarget): BodyFormat {
  return target.type === 'request' ? form.requestBodyFormat : form.responseBodyFormat
}

export function errorCardOf(
  form: DocumentForm,
  target: BodyTarget,
): ErrorResponseEditRow | undefined {
  if (target.type !== 'errorResponse') return undefined
  return form.errorResponses.find(({ id }) => id === target.cardId)
}

export function fieldIdPrefixOf(target: BodyTarget): 'body' | 'response' {
  return target.type === 'request' ? 'body' : 'response'
}
