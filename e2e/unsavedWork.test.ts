import type { Locator, Page } from 'playwright-core'
import { describe, expect } from 'vitest'
import type { Workspace } from '../contract/api/workspaces.ts'
import { call } from './support/api.ts'
import {
  action,
  addDocument,
  edit,
  open,
  openMenu,
  personalWorkspace,
  question,
  switchTo,
  tab,
  titleField,
  told,
  typeUnsaved,
  workArea,
} from './support/docsPage.ts'
import { test } from './support/test.ts'
import { signIn, signUp } from './support/users.ts'

const QUESTION = '저장하지 않은 변경사항이 있습니다.'
const TEAM = '파트너 API 운영팀'

/** The session ends as after its time: the next call is refused. */
async function endSession(page: Page): Promise<void> {
  await page.context().clearCookies()
  await openMenu(page, '배포 문서')
  await page.getByLabel('비밀번호', { exact: true }).waitFor()
}

async function expectEmptyPage(page: Page): Promise<void> {
  await workArea(page).getByText('카테고리가 없습니다.').waitFor()
  expect(await page.getByLabel('문서 제목').count()).toBe(0)
}

describe('unsaved work', () => {
  test('outlives every way through the menus', async ({ desktop: { page }, user }) => {
    expect(user.id).toBeGreaterThan(0)
    await typeUnsaved(page, 'half a sentence')
    for (const menu of ['대시보드', '설정', 'API 테스트', 'API 문서']) await openMenu(page, menu)
    expect(await titleField(page).inputValue()).toBe('half a sentence')
    expect(await question(page).count()).toBe(0)
  })

  test('keeps its tab behind five newer ones, in reach in the smallest English window, too', async ({
    desktop: { page },
    user: _,
  }) => {
    const workspace = await personalWorkspace(page)
    const [typed, free, ...others] = ['First', 'Second', 'Third', 'Fourth', 'Fifth', 'Sixth']
    for (const title of [typed, free, ...others]) await addDocument(page, workspace, { title })
    await openMenu(page, 'API 문서')
    for (const title of [typed, free]) await open(page, title)
    await tab(page, typed).click()
    await action(page, '수정 시작').click()
    await titleField(page).fill('half a sentence')
    await tab(page, free).click()
    for (const title of others) await open(page, title)

    await page.setViewportSize({ width: 768, height: 640 })
    await page.evaluate(() => window.quorvaneDesktop?.setAppLanguage('en'))
    await page.getByRole('button', { name: 'Show 1 more in recent work' }).click()
    await page.locator('.app-recent-more').getByText(typed).click()
    await page.evaluate(() => window.quorvaneDesktop?.setAppLanguage('ko'))
    await page.setViewportSize({ width: 1440, height: 920 })
    expect(await titleField(page).inputValue()).toBe('half a sentence')
  })

  test('is asked about before the workspace changes', async ({ desktop: { page }, user }) => {
    await call(page, 'POST', '/api/workspaces', { name: TEAM, scope: 'TEAM' })
    await typeUnsaved(page, user.username)

    await switchTo(page, TEAM)
    expect(await question(page).innerText()).toContain(QUESTION)
    await question(page).getByRole('button', { name: '취소' }).click()
    expect(await titleField(page).inputValue()).toBe(user.username)

    await switchTo(page, TEAM)
    await question(page).getByRole('button', { name: '이동' }).click()
    await page.locator('.app-switcher-trigger').getByText(TEAM).waitFor()
    await expectEmptyPage(page)
  })

  test('is asked about before a new workspace and before signing out', async ({
    desktop: { page },
    user,
  }) => {
    await typeUnsaved(page, user.username)
    await page.getByRole('button', { name: '새 공간' }).click()
    await page.getByRole('button', { name: '워크스페이스 만들기' }).click()
    await question(page).getByRole('button', { name: '취소' }).click()
    await page.getByRole('dialog').getByRole('button', { name: '취소' }).click()
    expect(await call<Workspace[]>(page, 'GET', '/api/workspaces')).toHaveLength(2)

    await page.getByRole('button', { name: '로그아웃' }).click()
    await question(page).getByRole('button', { name: '취소' }).click()
    expect(await titleField(page).inputValue()).toBe(user.username)
  })

  test('is asked about before the page shows the other list', async ({
    desktop: { page },
    user,
  }) => {
    const team = await call<Workspace>(page, 'POST', '/api/workspaces', {
      name: TEAM,
      scope: 'TEAM',
    })
    await addDocument(page, team, { title: 'Orders' })
    await switchTo(page, TEAM)
    await edit(page, 'Orders')
    await titleField(page).fill(user.username)
    await openMenu(page, 'API 문서')
    await question(page).getByRole('button', { name: '취소' }).click()
    expect(await titleField(page).inputValue()).toBe(user.username)
  })

  test('waits under the sign-in page for the user whose session ended', async ({
    desktop: { page },
    user,
  }) => {
    await typeUnsaved(page, 'for the same user')
    await page.context().clearCookies()
    await action(page, '저장').click()
    await page.locator('form').getByText('로그인이 만료되었습니다. 다시 로그인해 주세요.').waitFor()
    await signIn(page, user)
    await told(page, '문서를 저장하지 못했습니다.')
    expect(await titleField(page).inputValue()).toBe('for the same user')
  })

  const DIALOGS: Readonly<Record<string, (page: Page) => Promise<Locator>>> = {
    async 'a report of an error'(page) {
      await page.getByRole('button', { name: '오류 문의' }).click()
      const report = page.getByLabel('문의 내용')
      await report.fill('half a sentence')
      return report
    },
    async 'a sample for the fields of a body'(page) {
      await addDocument(page, await personalWorkspace(page), {
        title: 'Orders',
        responseBodyFormat: 'JSON',
      })
      await edit(page, 'Orders')
      await page.getByRole('button', { name: 'JSON 붙여넣기' }).first().click()
      const sample = page.getByRole('dialog').getByRole('textbox')
      await sample.fill('{"a": 1}')
      return sample
    },
    async 'an import with its file'(page) {
      await openMenu(page, 'API 문서')
      await page.getByRole('button', { name: 'OpenAPI 가져오기' }).click()
      await page.locator('input[type=file]').setInputFiles('e2e/fixtures/petstore.yaml')
      return page.getByRole('dialog').getByRole('button', { name: '문서 20건 반영' })
    },
  }
  for (const [name, open] of Object.entries(DIALOGS)) {
    test(`waits there in ${name}, too`, async ({ desktop: { page }, user }) => {
      const kept = await open(page)
      const text = () =>
        kept.evaluate((element) =>
          element instanceof HTMLTextAreaElement ? element.value : element.textContent,
        )
      const before = await text()
      await call(page, 'POST', '/api/auth/logout')
      await page.getByLabel('비밀번호', { exact: true }).waitFor()
      expect(await kept.isVisible()).toBe(false)
      await signIn(page, user)
      await kept.waitFor()
      expect(await text()).toBe(before)
    })
  }

  test('waits there under no question, though one was about to come', async ({
    desktop: { page },
    user,
  }) => {
    await typeUnsaved(page, 'for the same user')
    await page.context().clearCookies()
    await action(page, '더보기').click()
    await page.getByRole('menuitem', { name: '삭제', exact: true }).click()
    await signIn(page, user)
    expect(await titleField(page).inputValue()).toBe('for the same user')
  })

  test('is dropped when another user signs in', async ({
    backend,
    desktop: { page },
    openDesktop,
    user,
  }) => {
    const other = await signUp(backend, (await openDesktop()).page, '김도윤')
    await typeUnsaved(page, 'not for others')
    await endSession(page)
    await signIn(page, other)
    await openMenu(page, 'API 문서')
    await expectEmptyPage(page)
    await endSession(page)
    await signIn(page, user)
    await openMenu(page, 'API 문서')
    await expectEmptyPage(page)
  })

  test('stays while the formatter tools open and look for updates', async ({
    desktop: { page, context },
    user,
  }) => {
    await typeUnsaved(page, user.username)
    const opened = context.waitForEvent('page')
    await page.getByRole('button', { name: '도구' }).click()
    const tools = await opened
    await tools.waitForLoadState()
    await tools.evaluate(() => window.quorvaneDesktop?.checkForDesktopUpdates())
    expect(await titleField(page).inputValue()).toBe(user.username)
    await tools.close()
  })
})
