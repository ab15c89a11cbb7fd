import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Workspace } from '../contract/api/workspaces.ts'
import { call } from './support/api.ts'
import {
  action,
  addDocument,
  edit,
  enterNewTeam,
  holdsWindow,
  join,
  listed,
  open,
  openMenu,
  personalWorkspace,
  question,
  switchTo,
  tab,
  titleField,
  workArea,
} from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signUp } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const TEXT = 'half a sentence'
const REVIEWS = '변경 검토'

interface Kind {
  readonly scope: Workspace['scope']
  /** The screen of the field, and what else its list holds. */
  readonly menu: string
  readonly neighbour: string
  /** Leads to the field, the first time and from wherever the user has gone. */
  readonly begin: (page: Page) => Promise<void>
  readonly comeBack: (page: Page) => Promise<void>
  readonly field: (page: Page) => Locator
}

const listPane = (page: Page) =>
  page.locator('.workspace-page').filter({ visible: true }).getByRole('complementary').first()
const requests = (page: Page) => page.locator('.review-queue')

async function askForReview(page: Page) {
  await tab(page, 'Mine').click()
  await action(page, '검토 요청').click()
}

async function reject(page: Page) {
  await openMenu(page, REVIEWS)
  await requests(page).getByRole('searchbox').fill('')
  await requests(page).getByText('Waiting').click()
  await page.getByRole('heading', { name: 'Waiting' }).first().waitFor()
  await page.getByRole('button', { name: '반려', exact: true }).click()
}

const ask = (page: Page) => page.getByRole('button', { name: 'Quorvane AI 채팅 열기' }).click()

const KINDS: Readonly<Record<string, Kind>> = {
  document: {
    scope: 'PERSONAL',
    menu: 'API 문서',
    neighbour: 'Second',
    begin: (page) => edit(page, 'Orders'),
    comeBack: (page) => tab(page, 'Orders').click(),
    field: titleField,
  },
  category: {
    scope: 'PERSONAL',
    menu: 'API 문서',
    neighbour: 'Second',
    begin: (page) => open(page, 'Shop'),
    comeBack: (page) => tab(page, 'Shop').click(),
    field: (page) => workArea(page).getByLabel('카테고리 이름'),
  },
  draft: {
    scope: 'TEAM',
    menu: '변경안',
    neighbour: 'Second',
    begin: (page) => listed(page, 'Mine').click(),
    comeBack: (page) => tab(page, 'Mine').click(),
    field: titleField,
  },
  memo: {
    scope: 'TEAM',
    menu: '변경안',
    neighbour: 'Second',
    begin: async (page) => {
      await listed(page, 'Mine').click()
      await askForReview(page)
    },
    comeBack: askForReview,
    field: (page) => page.getByLabel('검토 요청 메모'),
  },
  reason: {
    scope: 'TEAM',
    menu: REVIEWS,
    neighbour: 'Next',
    begin: reject,
    comeBack: reject,
    field: (page) => page.getByLabel('반려 사유'),
  },
  question: {
    scope: 'PERSONAL',
    menu: 'API 문서',
    neighbour: 'Second',
    begin: ask,
    comeBack: ask,
    field: (page) => page.locator('.ai-form textarea'),
  },
}

/** Each with what is in sight once the user has left. */
function waysToLeave(page: Page, { menu, neighbour }: Kind, elsewhere: string, news: string) {
  const list = menu === REVIEWS ? requests(page) : listPane(page)
  const shown = (name: string) => tab(page, name).and(page.locator('[aria-current=true]'))
  const press = async () => {
    await list.getByText(neighbour, { exact: true }).click()
  }
  const workspace = page.locator('.app-switcher-trigger')
  const ways: Record<string, [leave: () => Promise<void>, arrival: Locator]> = {
    tab: [() => tab(page, 'Other').click(), shown('Other')],
    tree: [press, shown(neighbour)],
    search: [
      async () => {
        await list.getByRole('searchbox').fill(neighbour)
        await press()
      },
      shown(neighbour),
    ],
    menu: [
      () => openMenu(page, '설정'),
      page.locator('#workspace-navigation [aria-current=page]').getByText('설정'),
    ],
    notification: [
      async () => {
        await page.getByTitle('알림함').click()
        await page.getByRole('dialog').getByRole('button', { name: news }).click()
      },
      shown(news),
    ],
    'another workspace': [() => switchTo(page, elsewhere), workspace.getByText(elsewhere)],
    'signing out': [
      () => page.getByRole('button', { name: '로그아웃' }).click(),
      page.getByLabel('비밀번호', { exact: true }),
    ],
  }
  return ways
}

async function closePanels(page: Page) {
  for (const name of ['취소', 'AI 채팅 닫기']) {
    const button = page.getByRole('button', { name, exact: true })
    if (await button.isVisible()) await button.click()
  }
}

test('whatever is typed is there after every way to leave it, or a question comes first', async ({
  backend,
  desktop: { page },
  secondDesktop: { page: colleague },
  user: _,
}) => {
  const personal = await personalWorkspace(page)
  for (const title of ['Orders', 'Second', 'Other']) await addDocument(page, personal, { title })
  const shop = { name: 'Shop', parentId: null }
  await call(page, 'POST', `/api/workspaces/${personal.id}/categories`, shop)
  const team = await enterNewTeam(page)
  await addDocument(page, team, { title: 'Other' })
  const { username: email } = await signUp(backend, colleague)
  await join(page, team, colleague, { email, role: 'ADMIN' })
  const propose = async (title: string, isRequested: boolean) => {
    const { id } = await call<{ id: number }>(page, 'POST', `/api/workspaces/${team.id}/drafts/new`)
    await call(page, 'PUT', `/api/drafts/${id}`, { title })
    if (isRequested) await call(page, 'POST', `/api/drafts/${id}/request-review`, { comment: 'x' })
    return id
  }
  for (const title of ['Mine', 'Second']) await propose(title, false)
  for (const title of ['Waiting', 'Next']) await propose(title, true)

  const lost: string[] = []
  for (const [name, kind] of Object.entries(KINDS)) {
    const [home, elsewhere] = kind.scope === 'TEAM' ? [team, personal] : [personal, team]
    const workspace = page.locator('.app-switcher-trigger')
    const goHome = async () => {
      if (await workspace.getByText(elsewhere.name).isVisible()) await switchTo(page, home.name)
      await workspace.getByText(home.name).waitFor()
    }
    // A notification that was opened is not listed again.
    const news = `News for ${name}`
    await call(colleague, 'POST', `/api/drafts/${await propose(news, true)}/merge`)
    await goHome()
    await openMenu(page, 'API 문서')
    await listPane(page).getByRole('searchbox').fill('')
    await open(page, 'Other')
    await openMenu(page, kind.menu)
    await kind.begin(page)
    const before = await kind.field(page).inputValue()
    await kind.field(page).fill(TEXT)
    if (!(await holdsWindow(page))) lost.push(`${name}, closing the window`)

    const ways = waysToLeave(page, kind, elsewhere.name, news)
    for (const [way, [leave, arrival]] of Object.entries(ways)) {
      await closePanels(page)
      await leave()
      await question(page).or(arrival).first().waitFor()
      const refusal = question(page).getByRole('button', { name: '취소' })
      if (await refusal.isVisible()) await refusal.click()
      await question(page).waitFor({ state: 'detached' })
      await goHome()
      await kind.comeBack(page)
      await kind.field(page).waitFor()
      if ((await kind.field(page).inputValue()) !== TEXT) lost.push(`${name}, ${way}`)
    }
    await kind.field(page).fill(before)
    await closePanels(page)
    await waitFor(async () => expect([name, await holdsWindow(page)]).toEqual([name, false]))
  }
  expect(lost).toEqual([])
})
