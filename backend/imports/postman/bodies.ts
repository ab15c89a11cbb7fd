import { FILE_EXAMPLE } from '../../../contract/api/rows.ts'
import { type Body, jsonBody, NO_BODY } from '../bodies.ts'
import { collectFields, EMPTY_FIELD, fieldsOfSample } from '../fields.ts'
import { objectOf, textOf, type Value } from '../values.ts'
import { activeRows, describe } from './rows.ts'
import { parseSample } from './samples.ts'
import { withoutSecret, withoutSecrets, withoutXmlSecrets } from './secrets.ts'

const FORMS: Readonly<Record<string, string>> = {
  urlencoded: 'application/x-www-form-urlencoded',
  formdata: 'multipart/form-data',
}

export function readRequestBody(value: unknown): Body {
  const body = objectOf(value)
  const mode = textOf(body.mode)
  if (mode === 'raw') return readRaw(textOf(body.raw))
  if (mode === 'graphql') return readGraphQl(objectOf(body.graphql))
  const form = FORMS[mode]
  if (form === undefined) return { ...NO_BODY, unsupported: mode !== '' && body.disabled !== true }
  const rows = activeRows(body[mode])
  if (rows.length === 0) return NO_BODY
  const branches = rows.map((row) => {
    const fieldName = textOf(row.key)
    const exampleValue =
      row.type === 'file' ? FILE_EXAMPLE : withoutSecret(fieldName, textOf(row.value))
    const field = { ...EMPTY_FIELD, fieldName, exampleValue, description: describe(row) }
    return { field, below: () => [] }
  })
  return { ...jsonBody(collectFields(branches)), type: form, isForm: true }
}

/** What is longer was typed by nobody, and could have millions of fields. */
const FORM_LINE = /^[\w.[\]-]+=[^\s=].{0,99999}$/

/** Some type the line that a form is sent as. */
function readRaw(text: string): Body {
  if (!FORM_LINE.test(text)) return readText(text)
  const urlencoded = Array.from(new URLSearchParams(text), ([key, value]) => ({ key, value }))
  return readRequestBody({ mode: 'urlencoded', urlencoded })
}

/** As it is sent: its variables are typed as a text of their own. */
function readGraphQl(typed: Value): Body {
  if (textOf(typed.query) === '') return NO_BODY
  const variables = parseSample(textOf(typed.variables)) ?? {}
  return jsonBody(fieldsOfSample(withoutSecrets({ ...typed, variables })))
}

/** The body of a request or a saved response as it was typed. */
export function readText(text: string): Body {
  if (text === '') return NO_BODY
  if (text.startsWith('<') && !/^<!doctype html|^<html/i.test(text)) {
    const xml = withoutXmlSecrets(text)
    return xml === null ? { ...NO_BODY, unsupported: true } : { ...NO_BODY, format: 'XML', xml }
  }
  const sample = parseSample(text)
  if (sample === undefined) return { ...NO_BODY, unsupported: true }
  return jsonBody(fieldsOfSample(withoutSecrets(sample)))
}
