// What a large document costs before anything of it is drawn.
import { format } from 'jsonc-parser'
import { chromium } from 'playwright-core'
import type { DocumentSummary } from '../contract/api/documents.ts'
import { pageScript } from '../e2e/support/pageScript.ts'
import { fieldRowsToJson, jsonToFieldRows } from '../ui/model/bodyFields.ts'
import { buildCategoryTree } from '../ui/model/categoryTree.ts'
import { parseJson } from '../ui/model/json/jsonText.ts'
import { validateJson } from '../ui/model/json/jsonValidation.ts'
import { medianTimes } from './support/times.ts'

declare const model: typeof import('./support/modelInPage.ts')

const SIZES = [5_000, 20_000] as const

const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
const page = await browser.newPage()
await page.addScriptTag({ content: await pageScript('model', 'bench/support/modelInPage.ts') })
const guide = await page.evaluate(() => model.measureGuide())
const xml = await page.evaluate((sizes) => sizes.map(model.measureXml), SIZES)
await browser.close()

const json = orderList(6_500)
const text = medianTimes({
  ours: () => flat(validateJson(json).pretty),
  theirs: () => flat(formatWithLibrary(json)),
})

console.log(`1 MB of guide HTML made safe: ${beside(guide.ours, guide.theirs, 'dompurify')}`)
console.log(
  `${(json.length / 1e6).toFixed(1)} MB of JSON checked and indented: ${beside(text.ours, text.theirs, 'jsonc-parser')}`,
)
console.log('\nat one and at four times the size')
print('5,000 elements of XML read and printed', xml)
print('5,000 body rows to an example and back', SIZES.map(measureBodyRows))
print('the category tree of 5,000 documents', SIZES.map(measureCategoryTree))

function measureBodyRows(count: number): number {
  const groups = Array.from({ length: count / 5 }, (_, number) => [
    `order${number}`,
    { id: number, customer: { name: '김하늘', isMember: true }, lines: ['A-1', 'B-2'] },
  ])
  let rows = jsonToFieldRows(Object.fromEntries(groups), 'body')
  return medianTimes({
    both: () => {
      const { pretty } = fieldRowsToJson(rows)
      rows = jsonToFieldRows(parseJson(pretty) as Record<string, unknown>, 'body')
    },
  }).both
}

function measureCategoryTree(count: number): number {
  const categories = Array.from({ length: count / 10 }, (_, id) => ({
    id,
    name: `분류 ${id}`,
    parentId: id === 0 ? null : Math.floor(id / 4),
    sortOrder: id % 7,
    documentCount: 10,
  }))
  const documents = Array.from(
    { length: count },
    (_, id) => ({ id, categoryId: id % categories.length, sortOrder: id % 13 }) as DocumentSummary,
  )
  return medianTimes({ tree: () => buildCategoryTree(categories, documents) }).tree
}

/** An id of 19 digits in each order. */
function orderList(count: number): string {
  const orders = Array.from(
    { length: count },
    (_, number) =>
      `{"id":7${String(number).padStart(18, '3')},"customer":"김하늘 ${number}","email":"customer${number}@example.com","total":${number}.5,"paid":${number % 3 > 0},"coupon":null,"lines":[{"sku":"A-${number}","count":${number % 9}}]}`,
  )
  return `[${orders.join()}]`
}

function beside(ours: number, theirs: number, library: string): string {
  const share = Math.round((ours / theirs) * 100)
  return `${ours.toFixed(1)} ms, ${library} ${theirs.toFixed(1)} ms (${share} %)`
}

function print(what: string, times: readonly number[]): void {
  console.log(`${what}: ${times.map((time) => `${time.toFixed(1)} ms`).join(', ')}`)
}

/** The engine puts a long text together only when somebody reads it. */
function flat(text: string): number {
  return text.charCodeAt(0)
}

/** `applyEdits` of the library takes minutes. */
function formatWithLibrary(text: string): string {
  let formatted = ''
  let done = 0
  for (const edit of format(text, undefined, { insertSpaces: true, tabSize: 2 })) {
    formatted += text.slice(done, edit.offset) + edit.content
    done = edit.offset + edit.length
  }
  return formatted + text.slice(done)
}
