// Whether the status centre, and everybody else, bear a large category shared with many partners.
import { setTimeout as pause } from 'node:timers/promises'
import type { BatchPublishResult } from '../contract/api/published.ts'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { signIn } from '../e2e/support/users.ts'
import { type Waiting, watchBystanders } from './backend/bystanders.ts'
import { readFromAfar } from './backend/distantReader.ts'
import { call } from './backend/load.ts'
import { PASSWORD, type SeededWorkspace, seed } from './backend/seed.ts'
import { medianDrawnTime } from './editors/drawnTime.ts'

/**
 * Shares are documents times partners: 100 × 20 = 2,000 and 1,234 × 20 = 24,680. The printed texts
 * and the call of `readFromAfar` repeat these products and must change together with this number.
 */
const PARTNERS = 20
const VIEWS = ['받은 사람별', '공유 문서별']

const { url, dataFolder, end } = await startBackend()
try {
  const partners = await seed(dataFolder, PARTNERS, 1, 10)
  const small = await sharingWorkspace(100, partners)
  const large = await sharingWorkspace(1234, partners)

  console.log('A key in the search, 2,000 and 24,680 shares; at most × 15')
  const few = await keyTimes(small)
  const many = await keyTimes(large)
  // `keyTimes` answers in the order of VIEWS, so one index finds the two medians of a view.
  for (const [index, view] of VIEWS.entries()) {
    const [a = 0, b = 0] = [few[index], many[index]]
    console.log(`${view}: ${a.toFixed(1)} and ${b.toFixed(1)} ms, × ${(b / a).toFixed(1)}`)
  }

  console.log('\n99% of the calls of others')
  // The first partner plays everybody else: it receives shares, but the shares read below are
  // those of `large`. The default would count only if there were no partners.
  const [bystanders = small] = partners
  const watch = (work: () => Promise<unknown>) => watchBystanders(url, bystanders, work)
  // The result is dropped: this second lets the slower first calls pass before idle figures are
  // taken.
  await watch(() => pause(1000))
  say('idle', await watch(() => pause(4000)))
  const shares = { path: `${sharingPath(large)}/shares`, cookie: large.cookies[0] ?? '' }
  say('while 24,680 shares load', await watch(() => readFromAfar(url, shares, 24_680, 12)))
  // Measured once more to tell a slowdown that lasts from one that ends with the loading.
  say('idle again', await watch(() => pause(4000)))
} finally {
  await end()
}

async function sharingWorkspace(documentCount: number, partners: readonly SeededWorkspace[]) {
  const [sender] = await seed(dataFolder, 1, 1, documentCount)
  if (!sender) throw new Error('Nothing was seeded')
  const cookie = sender.cookies[0] ?? ''
  const post = (action: string, body: object) =>
    call(url, { method: 'POST', path: `${sharingPath(sender)}/${action}`, cookie, body })
  // No more than asked for, whatever `seed` answers, so that the number of shares stays exact.
  const sourceDocumentIds = sender.documentIds.slice(0, documentCount)
  // Sharing takes the ids of the published documents, not those of their sources, so publishing
  // comes first and its answer is read.
  const { items }: BatchPublishResult = JSON.parse(
    await post('publish-latest', { sourceDocumentIds }),
  )
  // One request for each partner, with all documents in it, and each awaited before the next.
  for (const { id } of partners) {
    await post('shares', {
      publishedDocumentIds: items.map((item) => item.publishedDocumentId),
      sourceType: 'CATEGORY',
      targetType: 'WORKSPACE',
      targetWorkspaceId: id,
    })
  }
  return sender
}

/** The worst key: each "a" replaces a text that found nothing, and brings every row back. */
async function keyTimes({ usernames: [username = ''] }: SeededWorkspace): Promise<number[]> {
  // This `end` hides that of the backend inside the function and closes only the desktop started
  // here.
  const { page, end } = await startDesktop(url)
  try {
    await signIn(page, { username, password: PASSWORD })
    await page.locator('#workspace-navigation').getByText('공유 버전 현황').click()
    const field = page.getByLabel('공유 관계 검색')
    const times = []
    for (const name of VIEWS) {
      await page.getByRole('tab', { name }).click()
      await page.locator('.share-table').waitFor()
      const pressKey = async () => {
        // Waiting until the table is gone ensures that the next key has to draw it anew. The "?"
        // is selected so that the key replaces it instead of making "?a".
        await field.fill('?')
        await page.locator('.share-table').waitFor({ state: 'detached' })
        await field.selectText()
        await page.keyboard.press('a')
      }
      // `fill` and `selectText` send no `keydown`, so the only such event in a run is the "a".
      times.push(await medianDrawnTime(page, 'keydown', 7, pressKey))
    }
    return times
  } finally {
    await end()
  }
}

function sharingPath({ id }: SeededWorkspace): string {
  return `/api/workspaces/${id}/shared-documents`
}

function say(when: string, { signIn, save, read }: Waiting) {
  const ms = (time: number) => `${time.toFixed(0)} ms`
  console.log(`${when}: sign-in ${ms(signIn)}, save ${ms(save)}, read ${ms(read)}`)
}
