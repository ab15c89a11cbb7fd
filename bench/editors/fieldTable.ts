import { against, clickTime, keyPressTime, type OpenSheet } from './drawnTime.ts'

/** The same rows, laid out as browsers lay out tables. */
const PLAIN_TABLE = `
  .spec-schema-list-editable :is(table, thead, tbody, tr, th, td) {
    display: revert;
    content-visibility: visible;
  }`

/** The whole API editor, with its rail and the check for unsaved changes. */
export async function measureFieldTable(open: OpenSheet): Promise<void> {
  const few = await measure(open, 200)
  const many = await measure(open, 2_000)
  const plain = await measure(open, 2_000, PLAIN_TABLE)
  console.log(`a key in a body table of 2,000 rows: ${against(many.key, few.key, '200 rows', 4)}`)
  console.log(`opening 2,000 rows: ${against(many.opening, plain.opening, 'a plain table', 0.5)}`)
}

async function measure(open: OpenSheet, rows: number, styles?: string) {
  const page = await open({ page: 'api', rows })
  await page.locator('table[aria-busy="true"]').waitFor({ state: 'detached' })
  if (styles) await page.addStyleTag({ content: styles })
  const opening = await clickTime(page.getByText('Open anew'))
  const key = await keyPressTime(page.locator('[aria-label="customer 예시"]').first())
  await page.close()
  return { opening, key }
}
