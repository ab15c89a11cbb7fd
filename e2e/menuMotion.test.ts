import { expect } from 'vitest'
import { test } from './support/test.ts'

interface Frame {
  readonly menu: string
  readonly opacity: number
  /** Everything of the sheet that must stand still. */
  readonly sheet: string
}

declare global {
  interface Window {
    film: Frame[]
  }
}

const MENUS = ['대시보드', 'API 문서', '설정', 'API 테스트', '배포 문서']

test('a new screen only ever appears, and the sheet around it stands still', async ({
  desktop: { page },
  user: _signedIn,
}) => {
  const navigation = page.locator('#workspace-navigation')
  const settled = () => page.locator('[class="app-main-content"]').waitFor()
  await page.emulateMedia({ reducedMotion: 'no-preference' })
  await navigation.getByRole('button', { name: '배포 문서', exact: true }).click()
  await settled()
  await page.evaluate(() => {
    const sheet = document.querySelector('.app-main') as HTMLElement
    const content = sheet.firstElementChild as HTMLElement
    window.film = []
    const shoot = () => {
      window.film.push({
        menu: document.querySelector('#workspace-navigation [aria-current]')?.textContent ?? '',
        opacity: Number(getComputedStyle(content).opacity),
        sheet: JSON.stringify([
          sheet.getBoundingClientRect(),
          sheet.clientWidth,
          getComputedStyle(sheet).opacity,
        ]),
      })
      requestAnimationFrame(shoot)
    }
    shoot()
  })

  for (const name of [...MENUS, ...MENUS]) {
    await navigation.getByRole('button', { name, exact: true }).click()
    await navigation.locator('[aria-current]', { hasText: name }).waitFor()
    await settled()
  }

  const film = await page.evaluate(() => window.film)
  const steps = film.slice(1).map((frame, index) => ({ before: film[index] as Frame, frame }))
  const changes = steps.filter(({ before, frame }) => before.menu !== frame.menu)
  const blinks = steps.filter(
    ({ before, frame }) => before.menu === frame.menu && frame.opacity < before.opacity,
  )
  expect(changes.map(({ frame }) => frame.opacity)).toEqual(Array(10).fill(0))
  expect(blinks).toEqual([])
  expect(new Set(film.map(({ sheet }) => sheet)).size).toBe(1)
})
