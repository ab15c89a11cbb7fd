/*
 * Runs three text readers on inputs that repeat a short piece 80,000 times and fails when one
 * takes a second or more, so that work growing with the square of the length shows up.
 */
import { expect, it } from 'vitest'
import { normalizeGuideHtml } from './guide/guideHtml.ts'
import { validateJson } from './json/jsonValidation.ts'
import { parseXmlNodesOrEmpty } from './xml/storedXml.ts'

const many = (text: string) => text.repeat(80_000)

it.each<[string, () => unknown]>([
  ['brackets', () => normalizeGuideHtml(many('['))],
  ['links without an end', () => normalizeGuideHtml(many('[a]('))],
  [
    'digits in a font size',
    () => normalizeGuideHtml(`<span style="font-size:${many('1')}">a</span>`),
  ],
  ['zeros', () => validateJson(`[1${many('0')}1]`)],
  ['line breaks', () => parseXmlNodesOrEmpty(`<a><b/>c${many('\n')}d</a>`)],
])('a text of endless %s is read in a moment', (_, read) => {
  const start = performance.now()
  read()
  // The result is dropped, since only the time counts.
  expect(performance.now() - start).toBeLessThan(1000)
})
