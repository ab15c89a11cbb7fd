import { existsSync } from 'node:fs'
import { afterAll, beforeAll, expect, test } from 'vitest'
import { SCREENSHOT_NAMES } from '../../site/screenshots/index.ts'
import { startBuiltSite } from '../support/builtSite.ts'
import { takeScreenshot } from './camera.ts'

let site: Awaited<ReturnType<typeof startBuiltSite>>
beforeAll(async () => {
  site = await startBuiltSite()
})
afterAll(() => site.end())

// English, because there a scene also breaks when one of its texts is gone.
test.for(SCREENSHOT_NAMES)('%s is kept, and can be taken again', async (name) => {
  const picture = await takeScreenshot(site.browser, site.url, name, 'en')
  expect(picture.toString('latin1', 8, 12)).toBe('WEBP')
  expect(['ko', 'en'].filter((set) => !existsSync(`site/screenshots/${set}/${name}.webp`))).toEqual(
    [],
  )
})
