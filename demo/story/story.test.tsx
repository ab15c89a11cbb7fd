import { expect, it } from 'vitest'
import { normalizeGuideHtml } from '../../ui/model/guide/guideHtml.ts'
import { parseInterfaceContent } from '../../ui/model/interface/content.ts'
import { CATEGORIES } from './categories.ts'
import { CATEGORY_DRAFTS } from './drafts.ts'
import { CHECKLIST, START_GUIDE } from './guides.ts'
import { buildDemoInterfaceContent } from './interfaceContent.ts'

it('has guides that pass the sanitiser unchanged', () => {
  for (const html of [START_GUIDE, CHECKLIST]) {
    expect(normalizeGuideHtml(html, { allowTables: true, allowStructuredBlocks: true })).toBe(html)
  }
  for (const { guideContent } of [...CATEGORIES, ...CATEGORY_DRAFTS]) {
    expect(normalizeGuideHtml(guideContent)).toBe(guideContent)
  }
})

it.each([
  [2, [9, 6, 2]],
  [3, [10, 11, 3]],
  [4, [11, 12, 3]],
])('has version %i of the interface specification in the form of the editor', (version, rows) => {
  const text = buildDemoInterfaceContent(version)
  const content = parseInterfaceContent(text)
  expect(content).toEqual(JSON.parse(text))
  const { requestMappings, responseMappings, requestHeaders } = content
  expect([requestMappings, responseMappings, requestHeaders].map((list) => list.length)).toEqual(
    rows,
  )
})
