import { chromium } from 'playwright-core'
import { startBackend } from '../e2e/support/backend.ts'
import { against, medianOfRuns } from './editors/drawnTime.ts'
import { seedLink } from './support/seedLink.ts'
import { timeOf, whenDrawn } from './support/sight.ts'

const RUNS = 7
const median = (time: (run: number) => Promise<number>) => medianOfRuns(time, RUNS)

/** What a stranger waits for, in links of three sizes. */
const backend = await startBackend()
const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
try {
  const small = await measure(20)
  const middle = await measure(340)
  const large = await measure(1234)
  console.log(`Open a far one of 1,234 documents: ${against(large.open, small.open, 'of 20', 1.5)}`)
  console.log(`Find one of 1,234 by its title: ${large.find.toFixed(0)} ms (about 50)`)
  console.log(`The first letter, which finds them all: ${large.findAll.toFixed(0)} ms`)
  console.log(`Until the tree of 1,234 stands: ${against(large.tree, middle.tree, 'of 340', 3.6)}`)
} finally {
  await browser.close()
  await backend.end()
}

async function measure(documentCount: number) {
  const { token } = await seedLink(backend.dataFolder, { documentCount })
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  const tree = await median(async () => {
    await page.goto(`${backend.url}/public/${token}`, { waitUntil: 'commit' })
    return page.evaluate(whenDrawn, ['.app-tree-title', 'shop 0', null] as const)
  })

  const field = page.getByRole('searchbox')
  const farTitle = (run: number) => `Change shop/${documentCount - 1 - run}`
  const timeSearch = async (text: string, found: string) => {
    await field.fill('')
    return timeOf(page, ['.app-tree-search > p', found, 'input'], () => field.fill(text))
  }
  const find = await median((run) => timeSearch(farTitle(run), '검색된 문서 1건'))
  const findAll = await median(() => timeSearch('c', `검색된 문서 ${documentCount}건`))
  await field.fill('')

  await page
    .getByRole('button', { name: `shop ${Math.floor((documentCount - 1) / 20)}`, exact: true })
    .click()
  const open = await median((run) =>
    timeOf(page, ['h1', farTitle(run), 'click'], () =>
      page
        .locator('.app-tree')
        .getByRole('button', { name: farTitle(run) })
        .click(),
    ),
  )
  await page.close()
  return { tree, find, findAll, open }
}
