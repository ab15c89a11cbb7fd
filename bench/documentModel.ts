// What a large document costs before anything of it is drawn.
import { chromium } from 'playwright-core'
import type { DocumentSummary } from '../contract/api/documents.ts'
import { pageScript } from '../e2e/support/pageScript.ts'
import { fieldRowsToJson, jsonToFieldRows } from '../ui/model/bodyFields.ts'
import { buildCategoryTree } from '../ui/model/categoryTree.ts'
import { parseJson } from '../ui/model/json/jsonText.ts'
import { medianTimes } from './support/times.ts'

/**
 * Only a type here. The value exists in the browser page once the script is added, so it can be
 * used only within functions given to evaluate.
 */
declare const model: typeof import('./support/modelInPage.ts')

/**
 * Fourfold apart, so that two times show how the work grows: about 4 times as long if linear,
 * about 16 times if quadratic.
 */
const SIZES = [5_000, 20_000] as const

const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
const page = await browser.newPage()
await page.addScriptTag({ content: await pageScript('model', 'bench/support/modelInPage.ts') })
const guide = await page.evaluate(() => model.measureGuide())
const json = await page.evaluate(() => model.measureJson())
/**
 * The sizes go in as an argument, because the function runs in the page and cannot reach the
 * constants of this module.
 */
const xml = await page.evaluate((sizes) => sizes.map(model.measureXml), SIZES)
const hostile = await page.evaluate(() => [20_000, 80_000].map(model.measureHostileTexts))
const freezing = await page.evaluate(() => [10_000, 100_000, 1_000_000].map(model.measureFreezing))
// The body rows and the category tree are measured in this process, so the browser is gone before
// they could compete with it.
await browser.close()

console.log(`1 MB of guide HTML made safe: ${beside(guide.ours, guide.theirs, 'dompurify')}`)
console.log(`1 MB of JSON checked and indented: ${beside(json.ours, json.theirs, 'jsonc-parser')}`)
console.log('\nat one and at four times the size')
print('5,000 elements of XML read and printed', xml)
print('texts made to keep a page busy', hostile)
print('5,000 body rows to an example and back', SIZES.map(measureBodyRows))
print('the category tree of 5,000 documents', SIZES.map(measureCategoryTree))
console.log('\nthe window is held, at 10 KB, 100 KB and 1 MB')
// Turns one record for each size into one line for each name. The first size gives the names, and
// a time that another size lacks prints as 0.0 ms.
for (const name of Object.keys(freezing[0] ?? {})) {
  print(
    name,
    freezing.map((times) => times[name] ?? 0),
  )
}

function measureBodyRows(count: number): number {
  const groups = Array.from({ length: count / 5 }, (_, number) => [
    `order${number}`,
    { id: number, customer: { name: '김하늘', isMember: true }, lines: ['A-1', 'B-2'] },
  ])
  // Each round replaces the rows with its own outcome, so the next one starts from rows that have
  // already been through the conversion.
  let rows = jsonToFieldRows(Object.fromEntries(groups), 'body')
  return medianTimes({
    both: () => {
      const { pretty } = fieldRowsToJson(rows)
      rows = jsonToFieldRows(parseJson(pretty) as Record<string, unknown>, 'body')
    },
  }).both
}

function measureCategoryTree(count: number): number {
  // A single root, 0, with 1 to 3 below it, 4 to 7 below 1, and so on. 5,000 documents get 500
  // categories.
  const categories = Array.from({ length: count / 10 }, (_, id) => ({
    id,
    name: `분류 ${id}`,
    parentId: id === 0 ? null : Math.floor(id / 4),
    sortOrder: id % 7,
    documentCount: 10,
  }))
  // Dealt out in turn, so each category gets the ten that its documentCount states: of 500
  // categories, document 503 goes to 3.
  const documents = Array.from(
    { length: count },
    (_, id) => ({ id, categoryId: id % categories.length, sortOrder: id % 13 }) as DocumentSummary,
  )
  return medianTimes({ tree: () => buildCategoryTree(categories, documents) }).tree
}

function beside(ours: number, theirs: number, library: string): string {
  // Below 100 is faster than the library: 30 ms beside 40 ms gives 75 %.
  const share = Math.round((ours / theirs) * 100)
  return `${ours.toFixed(1)} ms, ${library} ${theirs.toFixed(1)} ms (${share} %)`
}

function print(what: string, times: readonly number[]): void {
  console.log(`${what}: ${times.map((time) => `${time.toFixed(1)} ms`).join(', ')}`)
}
