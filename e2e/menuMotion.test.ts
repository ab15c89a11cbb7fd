import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import { call } from './support/api.ts'
import { addDocument, openMenu, personalWorkspace } from './support/docsPage.ts'
import { gate } from './support/gate.ts'
import { test } from './support/test.ts'

interface Frame {
  readonly menu: string | undefined
  readonly isIncomplete: boolean
  readonly lift: string
  /** Everything of the sheet that must stand still. */
  readonly sheet: string
}

declare global {
  interface Window {
    film: Frame[]
    headings: string[]
    widths: Set<number>
  }
}

const MENUS = ['대시보드', 'API 문서', '설정', 'API 테스트', '배포 문서']
/** Only what takes longer may show how far it is. */
const LONGEST_WAIT_MS = 1000

test('menus replace each other once they are complete, and only rise', async ({
  desktop: { page },
  user: _signedIn,
}) => {
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  const goTo = async (name: string) => {
    await openMenu(page, name)
    await page.locator('#workspace-navigation [aria-current]', { hasText: name }).waitFor()
    await page.locator('[data-arriving]').waitFor({ state: 'detached' })
    await page.locator('[class="app-main-content"]').waitFor()
  }
  await goTo('배포 문서')
  await page.evaluate((longestWaitMs) => {
    let pressedAt = 0
    addEventListener('click', ({ timeStamp }) => (pressedAt = timeStamp), { capture: true })
    const sheet = document.querySelector('.app-main') as HTMLElement
    const content = sheet.querySelector('.app-main-content') as HTMLElement
    window.film = []
    const shoot = () => {
      const layers = [...content.children].filter((layer) =>
        layer.checkVisibility({ opacityProperty: true }),
      )
      window.film.push({
        menu: document.querySelector('#workspace-navigation [aria-current]')?.textContent,
        isIncomplete:
          performance.now() - pressedAt < longestWaitMs &&
          layers.every((layer) => !layer.textContent || layer.querySelector('.app-skeleton')),
        lift: getComputedStyle(content).translate,
        sheet: JSON.stringify([sheet.getBoundingClientRect(), sheet.clientWidth]),
      })
      requestAnimationFrame(shoot)
    }
    shoot()
  }, LONGEST_WAIT_MS)
  for (const name of [...MENUS, ...MENUS]) await goTo(name)

  const film = await page.evaluate(() => window.film)
  const entrances = film.filter(
    ({ lift }, index) => lift !== 'none' && film[index - 1]?.lift === 'none',
  )
  expect(film.filter(({ isIncomplete }) => isIncomplete).map(({ menu }) => menu)).toEqual([])
  expect(entrances.map(({ lift }) => lift)).toEqual(Array(10).fill('0px 6px'))
  expect(new Set(film.map(({ sheet }) => sheet)).size).toBe(1)
})

test.for(['API 문서', '배포 문서'])(
  'under %s a document stays until the next one is there',
  async (menu, { desktop: { page }, user: _signedIn }) => {
    const workspace = await personalWorkspace(page)
    const documents = [
      await addDocument(page, workspace, { title: 'First' }),
      await addDocument(page, workspace, { title: 'Second' }),
    ]
    await call(page, 'POST', `/api/workspaces/${workspace.id}/shared-documents/publish-latest`, {
      sourceDocumentIds: documents.map(({ id }) => id),
    })
    const row = (title: string) => page.locator('.app-tree-main:visible', { hasText: title })
    const heading = (name: string) => page.getByRole('heading', { level: 1, name }).waitFor()
    await page.emulateMedia({ reducedMotion: 'no-preference' })
    await openMenu(page, menu)
    await row('First').click()
    await heading('First')

    const answer = gate()
    const reads = /documents\/\d+(\?.*)?$/
    await page.route(reads, (route) => answer.opened.then(() => route.continue()))
    await filmHeadings(page)
    await row('Second').click()
    await row('Second').and(page.locator('[aria-current]')).waitFor()
    await page.evaluate(async () => {
      for (let frame = 0; frame < 30; frame++) await new Promise(requestAnimationFrame)
    })
    answer.open()
    await heading('Second')
    // The film takes the next frame, too: a heading can be found before it.
    await page.evaluate(() => new Promise(requestAnimationFrame))
    expect(await page.evaluate(() => window.headings)).toEqual(['First', 'Second'])
    // A scroll bar that comes with the motion would wrap every line anew.
    expect(await page.evaluate(() => window.widths.size)).toBe(1)
    await page.unroute(reads)
  },
)

/** Notes at every frame which titles can be seen, once for as long as that stays the same, and how wide. */
function filmHeadings(page: Page): Promise<void> {
  return page.evaluate(() => {
    window.headings = []
    window.widths = new Set()
    const shoot = () => {
      const titles = [...document.querySelectorAll('.docs-strip-title h1')].filter((title) =>
        title.checkVisibility({ opacityProperty: true }),
      )
      for (const title of titles) {
        window.widths.add(title.closest('.docs-content-area')?.getBoundingClientRect().width ?? 0)
      }
      const texts = titles.map((title) => title.textContent).join(' ')
      if (texts !== window.headings.at(-1)) window.headings.push(texts)
      requestAnimationFrame(shoot)
    }
    shoot()
  })
}
