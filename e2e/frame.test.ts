import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Workspace } from '../contract/api/workspaces.ts'
import type { StoredItem } from '../ui/shell/recentWork/storage.ts'
import { call } from './support/api.ts'
import { workArea } from './support/docsPage.ts'
import { gate } from './support/gate.ts'
import { test } from './support/test.ts'
import { signUp, type User } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

const TEAM = '파트너 API 운영팀과 결제 플랫폼 개발팀'
const TABS = [
  '주문 생성',
  '결제 승인 콜백',
  '정산 내역 조회 (스테이징 서버)',
  '인증',
  '배송지 변경',
]
const WIDTHS = [960, 1024, 1150, 1280, 1360, 1372, 1412, 1440, 1532, 1920]

const menuOf = (page: Page) => page.locator('#workspace-navigation')
const tabsOf = (page: Page) => page.locator('.app-recent-tab')
const switcherOf = (page: Page) => page.locator('.app-switcher-trigger')
const hasFocus = (locator: Locator) => locator.and(locator.page().locator(':focus')).waitFor()

async function press(page: Page, ...keys: readonly string[]): Promise<void> {
  for (const key of keys) await page.keyboard.press(key)
}

/** The fullest frame there is: the administrator of a team with a long name, and five tabs. */
async function openTeam(page: Page, user: User): Promise<void> {
  await switcherOf(page).getByText(user.displayName).waitFor()
  const { id } = await call<Workspace>(page, 'POST', '/api/workspaces', {
    name: TEAM,
    scope: 'TEAM',
  })
  const items = TABS.map(
    (label, index): StoredItem => ({
      id: `shared:published-document:${index}`,
      workspaceId: id,
      menu: 'shared',
      kind: 'published-document',
      label,
      targetKey: String(index),
      pinned: false,
      lastOpenedAt: TABS.length - index,
    }),
  )
  await page.evaluate((stored) => Object.assign(localStorage, stored) && undefined, {
    [`quorvane.recent-work.v1:${user.id}`]: JSON.stringify({ [id]: items }),
    [`lumidrift-user-active-workspace-id:${user.id}`]: String(id),
  })
  await page.setViewportSize({ width: 1440, height: 900 })
  await page.reload()
  await switcherOf(page).getByText(TEAM).waitFor()
}

test('the keyboard signs in and reaches a screen in three presses', async ({ desktop, user }) => {
  const { page } = desktop
  await page.getByRole('button', { name: '로그아웃' }).click()
  await hasFocus(page.getByLabel('이메일', { exact: true }))
  await page.keyboard.type(user.username)
  await press(page, 'Tab')
  await page.keyboard.type(user.password)
  await press(page, 'Enter')
  await switcherOf(page).getByText(user.displayName).waitFor()
  await press(page, 'Tab')
  await hasFocus(page.getByRole('link', { name: '본문으로 건너뛰기' }))

  await menuOf(page).getByRole('button', { name: 'API 문서' }).click()
  await workArea(page).waitFor()
  const firstControl = page.getByRole('main').getByRole('button').first()
  await page.getByRole('link', { name: '본문으로 건너뛰기' }).focus()
  await press(page, 'Enter', 'Tab')
  await hasFocus(firstControl)

  await menuOf(page).getByRole('button', { name: '대시보드' }).click()
  await page.getByRole('main').getByRole('button', { name: '공유 버전 현황' }).press('Enter')
  await page.getByRole('heading', { name: '공유 버전 현황', level: 1 }).waitFor()
  await hasFocus(page.getByRole('main'))
})

test('a refused sign-in moves nothing above its message', async ({ desktop: { page }, user }) => {
  await page.getByRole('button', { name: '로그아웃' }).click()
  const email = page.getByLabel('이메일', { exact: true })
  await email.fill(user.username)
  const place = await email.boundingBox()
  await page.getByLabel('비밀번호', { exact: true }).fill('wrong')
  await press(page, 'Enter')
  await page.getByRole('alert').waitFor()
  expect(await email.boundingBox()).toEqual(place)
})

test('a refused sign-up tells why within sight, with its field where both fit', async ({
  desktop: { page },
}) => {
  // The message unfolds, in a form that is higher than the window.
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  const email = page.getByLabel('이메일', { exact: true })
  const reason = page.getByRole('alert')
  for (const [height, parts] of [
    [860, [email, reason]],
    [618, [reason]],
  ] as const) {
    await page.setViewportSize({ width: 960, height })
    await page.reload()
    await page.getByRole('button', { name: '회원가입' }).click()
    await email.press('Enter')
    await reason.evaluate((one) => Promise.all(one.getAnimations().map(({ finished }) => finished)))
    await hasFocus(email)
    for (const part of parts) {
      const { y = 0, height: ownHeight = 0 } = (await part.boundingBox()) ?? {}
      expect(y).toBeGreaterThan(0)
      expect(y + ownHeight).toBeLessThan(height)
    }
  }
})

test('tabs, menu and workspaces are one stop each, walked by keys', async ({ desktop, user }) => {
  const { page } = desktop
  await openTeam(page, user)
  const tabButton = (index: number) => tabsOf(page).nth(index).getByRole('button').first()
  await page.getByRole('button', { name: '로그아웃' }).focus()
  await press(page, 'Tab')
  await hasFocus(tabButton(0))
  await press(page, 'ArrowRight', 'ArrowRight', 'Enter')
  await tabsOf(page).first().getByText('결제 승인 콜백').waitFor()
  await hasFocus(tabButton(0))

  await press(page, 'Tab')
  await hasFocus(menuOf(page).getByRole('button', { name: '대시보드' }))
  await press(page, 'ArrowDown', 'Enter')
  await workArea(page).waitFor()
  await press(page, 'Tab')
  await hasFocus(page.getByRole('main').locator(':focus'))

  await switcherOf(page).focus()
  await press(page, 'ArrowDown')
  await hasFocus(page.getByRole('dialog').getByRole('button', { name: TEAM }))
  await press(page, 'Home', 'Enter')
  await switcherOf(page).getByText(user.displayName).waitFor()
  await hasFocus(switcherOf(page))
})

test('a tab keeps its width, and its buttons work at the first press', async ({
  desktop,
  user,
}) => {
  const { page } = desktop
  await openTeam(page, user)
  const widths = () => tabsOf(page).evaluateAll((tabs) => tabs.map((tab) => tab.clientWidth))
  const pressOn = async (name: string) => {
    const box = await page
      .getByRole('button', { name: `배포 문서 - ${name}` })
      .first()
      .boundingBox()
    if (!box) throw new Error(`No button for ${name}`)
    await page.mouse.click(box.x + box.width / 2, box.y + box.height / 2, { delay: 50 })
  }
  await page.evaluate(() => document.fonts.ready.then(() => undefined))
  const before = await widths()
  await pressOn('주문 생성')
  await page.locator('.app-recent-tab.is-active').waitFor()
  expect(await widths()).toEqual(before)

  await pressOn('인증 최근 작업에서 닫기')
  await waitFor(async () => expect(await tabsOf(page).count()).toBe(4))
  await page.setViewportSize({ width: 768, height: 640 })
  await pressOn('배송지 변경 고정')
  await tabsOf(page).first().getByText('배송지 변경').waitFor()
})

test('names of recent work stay whole while others have room to spare', async ({
  desktop,
  user,
}) => {
  const { page } = desktop
  await openTeam(page, user)
  const cutNames = () =>
    page
      .locator('.app-recent-tab-label')
      .evaluateAll((names) =>
        names.filter((name) => name.scrollWidth > name.clientWidth).map((name) => name.textContent),
      )
  await page.evaluate(() => window.quorvaneDesktop?.setAppLanguage('en'))
  try {
    await page.getByText('Recent work', { exact: true }).waitFor()
    await page.setViewportSize({ width: 1024, height: 900 })
    expect(await cutNames()).toEqual([])

    const longName = '정산 내역 조회 (스테이징 서버, 파트너별 합계와 환불을 포함한 일간 보고서)'
    await page.evaluate(
      ([from, to, key]) => {
        localStorage.setItem(key, localStorage.getItem(key)?.replace(from, to) ?? '')
      },
      [TABS[2] ?? '', longName, `quorvane.recent-work.v1:${user.id}`] as const,
    )
    await page.reload()
    await tabsOf(page).getByText(longName).waitFor()
    await page.evaluate(() => document.fonts.ready.then(() => undefined))
    expect(await cutNames()).toEqual([longName])
    await page.setViewportSize({ width: 1440, height: 900 })
    expect(await cutNames()).toEqual([])
  } finally {
    await page.evaluate(() => window.quorvaneDesktop?.setAppLanguage('ko'))
  }
})

test('nothing in the frame moves at the start or with the menu', async ({ desktop, user }) => {
  const { page } = desktop
  await openTeam(page, user)
  const places = () =>
    page
      .locator('.app-header-view, .app-switcher-trigger, .app-header-actions, main')
      .evaluateAll(async (parts) => {
        await document.fonts.ready
        return parts.map((part) => part.getBoundingClientRect()).map(({ x, y }) => ({ x, y }))
      })
  const settled = await places()

  const workspaces = gate()
  await page.route('**/api/workspaces', (route) => workspaces.opened.then(() => route.fallback()))
  await page.reload()
  await switcherOf(page).waitFor()
  expect(await switcherOf(page).textContent()).toBe('')
  expect(await places()).toEqual(settled)
  workspaces.open()
  await page.unrouteAll({ behavior: 'wait' })

  await menuOf(page).getByRole('button', { name: '설정' }).click()
  await page.locator('.app-header-view').getByText('설정').waitFor()
  expect(await places()).toEqual(settled)
})

test("as Windows, in English, the window's buttons cover nothing, and work beside a dialog", async ({
  backend,
  openDesktop,
}) => {
  const { page } = await openDesktop({ platform: 'win32' })
  await openTeam(page, await signUp(backend, page))
  await page.getByRole('button', { name: '영어로 전환' }).click()
  await page.getByRole('button', { name: 'Sign out' }).waitFor()
  for (const width of WIDTHS) {
    await page.setViewportSize({ width, height: 900 })
    expect(await page.evaluate(listCoveredControls), `at ${width} px`).toEqual([])
  }

  await menuOf(page).getByRole('button', { name: 'Settings' }).click()
  await page.getByRole('tab', { name: 'Members' }).click()
  await page.getByRole('button', { name: 'Detailed permissions' }).click()
  await page.setViewportSize({ width: 960, height: 640 })
  await page.getByRole('button', { name: 'Minimize' }).click({ trial: true })
  await page.getByRole('button', { name: 'Close detailed permissions' }).click()
  await page.getByRole('dialog').waitFor({ state: 'detached' })
})

/** Runs in the page: the controls that a press on their middle or near an edge would miss. */
function listCoveredControls(): string[] {
  return [...document.querySelectorAll<HTMLElement>('.app-header button')]
    .filter((control) => {
      const { left, right, top, bottom } = control.getBoundingClientRect()
      const isHit = (x: number) =>
        control.contains(document.elementFromPoint(x, (top + bottom) / 2))
      return ![left + 2, (left + right) / 2, right - 2].every(isHit)
    })
    .map((control) => control.title || control.textContent)
}

test('as Windows, the header moves the window, beside a dialog too, and no control or option does', async ({
  desktop: { page },
  user,
}) => {
  await openTeam(page, user)
  await page.setViewportSize({ width: 1100, height: 640 })
  await page.evaluate(() => {
    document.documentElement.dataset.customWindowControls = 'true'
  })
  expect(await page.evaluate(findWindowHandle)).toEqual({ isThere: true, lostControls: [] })

  // A long one at the lower end of the page reaches over the header.
  await page.evaluate(() => {
    const list = document.createElement('select')
    list.className = 'app-input app-select'
    list.style.cssText = 'position: fixed; bottom: 0; left: 360px; width: 180px'
    list.append(...Array.from({ length: 40 }, (_, index) => new Option(`Option ${index}`)))
    document.body.append(list)
  })
  await page.getByRole('combobox').last().click()
  expect(await page.evaluate(findWindowHandle)).toEqual({ isThere: true, lostControls: [] })
  await press(page, 'Escape')

  await page.getByRole('button', { name: '계정 정보 열기' }).click()
  await page.getByRole('dialog').waitFor()
  expect(await page.evaluate(findWindowHandle)).toEqual({ isThere: true, lostControls: [] })
})

/** Runs in the page: whether the header moves the window, and the controls that do so in place of their work. */
function findWindowHandle() {
  const boxes = [...document.querySelectorAll('*')]
    .map((element) => ({
      region: getComputedStyle(element).getPropertyValue('-webkit-app-region'),
      box: element.getBoundingClientRect(),
    }))
    .filter(({ region }) => region !== 'none')
  // The last one in the document counts, whatever lies on top.
  const movesWindow = (x: number, y: number) =>
    boxes.findLast(({ box }) => x > box.left && x < box.right && y > box.top && y < box.bottom)
      ?.region === 'drag'
  const lostControls = [...document.querySelectorAll('a, button, input, option')].filter(
    (control) => {
      const { x, y, width, height } = control.getBoundingClientRect()
      return movesWindow(x + width / 2, y + height / 2)
    },
  )
  const steps = Array.from({ length: innerWidth / 4 }, (_, index) => index * 4)
  return {
    isThere: steps.some((x) => movesWindow(x, 4)),
    lostControls: lostControls.map(({ textContent }) => textContent),
  }
}

test('an invitation without a mail offers its link until it is closed', async ({
  desktop,
  user,
}) => {
  const { page } = desktop
  await openTeam(page, user)
  const copyButton = page.getByRole('button', { name: '초대 링크 복사' })
  const invite = async (email: string) => {
    await page.getByRole('button', { name: '현재 팀에 초대' }).click()
    await page.getByLabel('초대 이메일').fill(email)
    await press(page, 'Enter')
    await copyButton.waitFor()
  }
  await invite('doyun@team.example')
  await page.evaluate(() => {
    navigator.clipboard.writeText = async (text) => sessionStorage.setItem('copied', text)
  })
  // It says so for a moment only.
  await Promise.all([page.getByRole('button', { name: '복사됨' }).waitFor(), copyButton.click()])
  expect(await page.evaluate(() => sessionStorage.getItem('copied'))).toMatch(/^https?:.*invit/)
  await page.getByRole('button', { name: '메시지 닫기' }).click()
  await page.getByText('직접 전달해 주세요').waitFor({ state: 'detached' })
  await hasFocus(switcherOf(page))

  await invite('seoyun@team.example')
  await menuOf(page).getByRole('button', { name: 'API 문서' }).click()
  await copyButton.waitFor({ state: 'detached' })
})
