/*
 * Makes the named sample documents that the reading view shows. `sampleReadingDocument` starts
 * from the API form in the current language and lets the entry of that name in SAMPLES change or
 * replace it. It can then put one value into the request's examples, and converts the form
 * together with a fixed category.
 */
import { getCurrentAppLanguage } from '../../core/language/languageStore.ts'
import { jsonToFieldRows } from '../../model/bodyFields.ts'
import { createFieldRow } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { FieldEditRow } from '../../model/rows.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { createXmlElement, createXmlText, type XmlNode } from '../../model/xml/xmlNode.ts'
import type { CategoryInForce } from '../editing.ts'
import { type ReadingDocument, toReadingDocument } from '../reading/readingDocument.ts'
import { applyXmlStarterTemplate } from '../xml/starterTemplate.ts'
import { manyFieldRows, sampleApiForm } from './sampleApiForm.ts'
import { SAMPLE_BLOCKS } from './sampleGuideMarkup.ts'
import { sheetSetting } from './sheetSetting.ts'

/**
 * `x-channel` matches a header of the API form in all but case and value, POS here and WEB there.
 * HTTP treats such names as equal, so the sample has one header set at both levels.
 */
const CATEGORY: CategoryInForce = {
  baseUrl: 'https://api.partner.example/v1',
  headers: [
    { id: '1', key: 'Authorization', value: 'Bearer {accessToken}', description: 'From sign-in' },
    { id: '2', key: 'x-channel', value: 'POS', description: '' },
  ],
}

/**
 * 144 characters without a space: 24 of the address and twelve times the ten letters of the word.
 */
const LONG_WORD = `https://partner.example/${'settlement'.repeat(12)}`

/**
 * Each entry is a function, so a form is built only when its name is asked for. An entry may
 * spread the API form it gets or ignore it.
 */
const SAMPLES: Readonly<Record<string, (api: DocumentForm) => DocumentForm>> = {
  xml: applyXmlStarterTemplate,
  empty: () => aDocumentForm({ title: 'Health check', endpointTemplate: '/health' }),
  guide: () =>
    aDocumentForm({
      documentType: 'TEXT',
      title: 'Getting started',
      description: 'From the first key to the first order.',
      content: SAMPLE_BLOCKS,
    }),
  // The body has 250 rows unless the address gives `rows`. The two error responses are repeated
  // four times, which makes eight.
  long: (api) => ({
    ...api,
    title: `${api.title} `.repeat(8),
    endpointTemplate: `${api.endpointTemplate}${'/settlements'.repeat(12)}`,
    requestBodyFields: manyFieldRows(Number(sheetSetting('rows') ?? 250)),
    errorResponses: [1, 2, 3, 4].flatMap(() => api.errorResponses),
  }),
  wide: (api) => ({
    ...api,
    headers: [{ id: '1', key: LONG_WORD, value: LONG_WORD, description: LONG_WORD }],
    queryParams: api.queryParams.map((row) => ({ ...row, key: LONG_WORD, value: LONG_WORD })),
    requestBodyFields: [...wideFieldRows(), ...manyFieldRows(250)],
    responseFields: wideFieldRows(),
    errorResponses: [],
  }),
  // Nine levels below the first make ten nested elements.
  wideXml: (api) => ({
    ...api,
    requestBodyFormat: 'XML',
    requestXmlNodes: [wideXmlElement(9)],
  }),
}

/** Down to the deepest indent, with something long in every column. */
function wideFieldRows(): FieldEditRow[] {
  // Depths run from 0 to 9. All rows but the last are objects, since each has to hold the row that
  // follows it.
  return [...Array(10).keys()].map((depth) => ({
    ...createFieldRow('body'),
    depth,
    type: depth < 9 ? 'OBJECT' : 'ISO8601',
    name: LONG_WORD,
    desc: LONG_WORD,
    required: true,
    length: '3~40000',
    example: LONG_WORD,
    defaultValue: LONG_WORD,
    enumValues: LONG_WORD,
  }))
}

/**
 * Calls itself with one level less until none is left. Every element has exactly one child, and
 * the innermost holds the text.
 */
function wideXmlElement(levels: number): XmlNode {
  return {
    ...createXmlElement(LONG_WORD),
    description: LONG_WORD,
    required: true,
    repeatable: true,
    children: levels > 0 ? [wideXmlElement(levels - 1)] : [createXmlText(LONG_WORD)],
  }
}

/** `value` takes the place of the examples of the request: in path, query, headers and body. */
export function sampleReadingDocument(name: string, value: string | null = null): ReadingDocument {
  const api = sampleApiForm(getCurrentAppLanguage())
  // A name without an entry gives the API form unchanged; 'api' itself works this way.
  const form = SAMPLES[name]?.(api) ?? api
  // Only null keeps the examples. An empty string is a value like any other and clears them.
  return toReadingDocument(value === null ? form : withValue(form, value), CATEGORY)
}

function withValue(form: DocumentForm, value: string): DocumentForm {
  // Parameters and headers keep their rows and change only the value. The body fields are replaced
  // as a whole by a single field, `note`.
  return {
    ...form,
    pathParams: form.pathParams.map((row) => ({ ...row, value })),
    queryParams: form.queryParams.map((row) => ({ ...row, value })),
    // The field of a header has one line.
    headers: form.headers.map((row) => ({ ...row, value })),
    requestBodyFields: jsonToFieldRows({ note: value }, 'body'),
  }
}
