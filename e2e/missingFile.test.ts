import { expect } from 'vitest'
import { openAssistant } from './support/assistant.ts'
import { action, openMenu, titleField, typeUnsaved } from './support/docsPage.ts'
import { gate } from './support/gate.ts'
import { test } from './support/test.ts'
import { waitFor } from './support/waitFor.ts'

declare global {
  interface Window {
    faintestBackdrop: number
  }
}

test('a screen whose script did not come is fetched again in its place, and costs no text', async ({
  desktop: { page },
  user,
}) => {
  const script = '**/assets/EndpointTestPage-*.js'
  await page.route(script, (route) => route.fulfill({ status: 404 }))
  await typeUnsaved(page, user.username)

  await openMenu(page, 'API 테스트')
  const retry = page.getByRole('button', { name: '다시 시도' })
  await retry.waitFor()
  await page.unroute(script)
  await retry.click()
  await page.getByRole('button', { name: '새 요청 추가' }).waitFor()
  await openMenu(page, 'API 문서')
  expect(await titleField(page).inputValue()).toBe(user.username)
})

test('a version dialog whose script did not come stays while it is fetched again, and leaves the form as it is', async ({
  desktop: { page },
  user,
}) => {
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  const script = '**/assets/OpenVersions-*.js'
  await page.route(script, (route) => route.fulfill({ status: 404 }))
  await typeUnsaved(page, user.username)
  await action(page, '버전 관리').click()
  const dialog = page.getByRole('dialog')
  await dialog.getByText('이 화면을 표시하지 못했습니다.').waitFor()
  await page.unroute(script)
  const { opened, open } = gate()
  await page.route(script, (route) => opened.then(() => route.continue()))
  await dialog.getByRole('button', { name: '다시 시도' }).click()
  await dialog.getByRole('status').waitFor()
  await page.evaluate(async () => {
    const entrance = document.querySelector('.app-dialog-scrim')?.getAnimations() ?? []
    await Promise.all(entrance.map(({ finished }) => finished))
    window.faintestBackdrop = 1
    const look = () => {
      const backdrop = document.querySelector('.app-dialog-scrim')
      const opacity = backdrop ? Number(getComputedStyle(backdrop).opacity) : 0
      window.faintestBackdrop = Math.min(window.faintestBackdrop, opacity)
      requestAnimationFrame(look)
    }
    look()
  })
  open()
  await dialog.and(page.locator(':focus-within')).getByText('공식 버전 목록').waitFor()
  expect(await page.evaluate(() => window.faintestBackdrop)).toBe(1)
  await page.keyboard.press('Escape')
  await dialog.waitFor({ state: 'detached' })
  expect(await titleField(page).inputValue()).toBe(user.username)
})

test('a script that keeps failing costs no typed question, and who stays can fetch it again', async ({
  desktop: { page, observations },
  user,
}) => {
  const script = '**/assets/EndpointTestPage-*.js'
  let failures = 0
  await openAssistant(page, user.id)
  await page.keyboard.type('half a question')
  await page.route(script, (route) => {
    failures += 1
    return route.fulfill({ status: 404 })
  })
  const shows = (name: string) =>
    waitFor(async () => expect(await page.getByRole('button', { name }).count()).toBe(1))
  // Playwright's own press would wait for the end of the navigation that the user refuses.
  const retry = () =>
    page.evaluate(() => {
      const buttons = [...document.querySelectorAll('button')]
      buttons.find(({ textContent }) => textContent === '다시 시도')?.click()
    })
  await openMenu(page, 'API 테스트')
  for (const asked of [0, 0, 1]) {
    await shows('다시 시도')
    await waitFor(() => expect(observations).toHaveLength(asked))
    const before = failures
    await retry()
    await waitFor(() => expect(failures).toBe(before + 1))
  }
  await page.unroute(script)
  await shows('다시 시도')
  await retry()
  await shows('새 요청 추가')
  expect(await page.locator('.ai-form textarea').inputValue()).toBe('half a question')
})
