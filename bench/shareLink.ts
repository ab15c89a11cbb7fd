/*
 * Times what a visitor of a public link waits for in Chromium, and prints it beside limits or the
 * times of a smaller link. First visits are measured at two latencies, then loading, searching and
 * opening in links of 20, 340 and 1,234 documents. The measurements share one backend and one
 * browser and are awaited in turn, so that they do not slow each other. Both are closed even when
 * a measurement throws.
 */
import { chromium, type Page } from 'playwright-core'
import { startBackend } from '../e2e/support/backend.ts'
import { against, medianOfRuns } from './editors/drawnTime.ts'
import { seedLink } from './support/seedLink.ts'
import { timeOf, whenDrawn } from './support/sight.ts'

const RUNS = 7
/** A press of the mouse button lasts about as long. */
const PRESS_MS = 80
/** A backend on the same machine, and one across a country. */
const DISTANCES = [
  { latency: 0, treeLimit: 300 },
  { latency: 60, treeLimit: 600 },
]
const MOST_REQUESTS = 15
const OPEN_LIMIT_MS = 80
const MEGABITS_A_SECOND = 20
const median = (time: (run: number) => Promise<number>) => medianOfRuns(time, RUNS)

/** What a stranger waits for, in links of three sizes. */
const backend = await startBackend()
const browser = await chromium.launch({ executablePath: process.env.QUORVANE_HEADLESS_CHROMIUM })
try {
  for (const distance of DISTANCES) await measureFirstVisit(distance)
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

/** A stranger's first visit, with nothing kept by the browser. */
async function measureFirstVisit({ latency, treeLimit }: (typeof DISTANCES)[number]) {
  const { token } = await seedLink(backend.dataFolder, { documentCount: 20 })
  let requests = 0
  const opened: number[] = []
  const tree = await median(async (run) => {
    // A context has its own cache and cookies. A second page in the same one could find the
    // scripts that the first had loaded.
    const context = await browser.newContext({ viewport: { width: 1440, height: 900 } })
    const page = await context.newPage()
    // Has to precede `goto`, or the first requests would travel at full speed.
    await slowDown(page, latency)
    requests = 0
    page.on('request', () => requests++)
    await page.goto(`${backend.url}/public/${token}`, { waitUntil: 'commit' })
    const time = await page.evaluate(whenDrawn, ['.app-tree-title', 'shop 0', null] as const)
    // Taken once the tree stands and put back at the end of the run, because the clicks below may
    // send requests of their own. What is printed is therefore the count of the last run, not a
    // sum or a median.
    const before = requests
    const title = `Change shop/${run}`
    await page.getByRole('button', { name: 'shop 0', exact: true }).click()
    opened.push(
      await timeOf(page, ['h1', title, 'click'], () =>
        page.getByRole('button', { name: title, exact: true }).click({ delay: PRESS_MS }),
      ),
    )
    await context.close()
    requests = before
    return time
  })
  // The middle of the sorted times, index 3 of seven.
  const open = opened.toSorted((one, other) => one - other)[Math.floor(opened.length / 2)] ?? 0
  const place = `${latency} ms away`
  console.log(`Until the tree of 20 stands, ${place}: ${tree.toFixed(0)} ms (at most ${treeLimit})`)
  console.log(`Requests before it, ${place}: ${requests} (at most ${MOST_REQUESTS})`)
  console.log(
    `A document after its press, ${place}: ${open.toFixed(0)} ms (at most ${OPEN_LIMIT_MS})`,
  )
}

async function slowDown(page: Page, latency: number) {
  if (latency === 0) return
  // The protocol wants bytes a second: 20 megabits make 2,500,000.
  const throughput = (MEGABITS_A_SECOND * 1_000_000) / 8
  await (await page.context().newCDPSession(page)).send('Network.emulateNetworkConditions', {
    offline: false,
    latency,
    downloadThroughput: throughput,
    uploadThroughput: throughput,
  })
}

async function measure(documentCount: number) {
  const { token } = await seedLink(backend.dataFolder, { documentCount })
  const page = await browser.newPage({ viewport: { width: 1440, height: 900 } })
  const tree = await median(async () => {
    // The same page loads the link again in each run, so unlike in `measureFirstVisit` the later
    // runs may profit from the browser's cache.
    await page.goto(`${backend.url}/public/${token}`, { waitUntil: 'commit' })
    return page.evaluate(whenDrawn, ['.app-tree-title', 'shop 0', null] as const)
  })

  const field = page.getByRole('searchbox')
  // Counts back from the last document: of 1,234, run 0 gives "Change shop/1233" and run 6 "Change
  // shop/1227". With 20 documents to a category both lie in "shop 61", the one category opened
  // below, so the runs must not reach back beyond its first document.
  const farTitle = (run: number) => `Change shop/${documentCount - 1 - run}`
  const timeSearch = async (text: string, found: string) => {
    // Emptied before the clock is armed: `timeOf` listens for one `input` event, which must be
    // that of the text, and the result of the run before must not pass for the new one.
    await field.fill('')
    return timeOf(page, ['.app-tree-search > p', found, 'input'], () => field.fill(text))
  }
  const find = await median((run) => timeSearch(farTitle(run), '검색된 문서 1건'))
  // `whenDrawn` drops commas from the text in the page, so the plain 1234 also matches a count
  // shown as 1,234.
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
