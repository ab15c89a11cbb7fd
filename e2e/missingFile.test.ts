import { expect } from 'vitest'
import { test } from './support/test.ts'

test('a screen whose script is gone costs no text, and its button loads the page anew', async ({
  desktop: { page },
  user,
}) => {
  const openMenu = (name: string) =>
    page.locator('#workspace-navigation').getByRole('button', { name, exact: true }).click()
  const note = page.getByLabel('메모').filter({ visible: true })
  const notice = page.getByText('이 화면을 표시하지 못했습니다.')
  const script = '**/assets/EndpointTestPage-*.js'
  await page.route(script, (route) => route.fulfill({ status: 404 }))
  await openMenu('API 문서')
  await note.fill(user.username)

  await openMenu('API 테스트')
  await notice.waitFor()
  await openMenu('API 문서')
  expect(await note.inputValue()).toBe(user.username)

  await note.fill('')
  await openMenu('API 테스트')
  await page.unroute(script)
  await Promise.all([
    page.waitForEvent('load'),
    page.getByRole('button', { name: '다시 시도' }).click(),
  ])
  await page.locator('#workspace-navigation').waitFor()
  expect(await notice.count()).toBe(0)
})
