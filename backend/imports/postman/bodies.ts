import { FILE_EXAMPLE } from '../../../contract/api/rows.ts'
import { parseExactJson } from '../../../contract/json/exactJson.ts'
import { normalizeJsonLike } from '../../../contract/json/jsonLike.ts'
import { type Body, jsonBody, NO_BODY } from '../bodies.ts'
import { collectFields, EMPTY_FIELD, fieldsOfSample } from '../fields.ts'
import { objectOf, textOf } from '../values.ts'
import { activeRows, describe } from './rows.ts'
import { withoutSecret, withoutSecrets, withoutXmlSecrets } from './secrets.ts'

const FORMS: Readonly<Record<string, string>> = {
  urlencoded: 'application/x-www-form-urlencoded',
  formdata: 'multipart/form-data',
}

export function readRequestBody(value: unknown): Body {
  const body = objectOf(value)
  const mode = textOf(body.mode)
  if (mode === 'raw') return readText(textOf(body.raw))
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

function parseSample(text: string): unknown {
  for (const write of [String, jsonOfTyped]) {
    try {
      return parseExactJson(write(text))
    } catch {}
  }
  return undefined
}

/** People write comments into a body, and a variable where a number would stand, without quotation marks. */
function jsonOfTyped(text: string): string {
  return normalizeJsonLike(text).replace(/([:[,]\s*)(\{\{[^{}]*\}\})/g, '$1"$2"')
}
