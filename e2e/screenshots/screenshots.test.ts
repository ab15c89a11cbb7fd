import { existsSync } from 'node:fs'
import { expect } from 'vitest'
import { SCREENSHOT_NAMES } from '../../site/screenshots/index.ts'
import { test } from '../support/browserTest.ts'
import { takeScreenshot } from './camera.ts'

// English, because there a scene also breaks when one of its texts is gone.
test.for(SCREENSHOT_NAMES)(
  '%s is kept, and can be taken again',
  async (name, { browser, site }) => {
    const picture = await takeScreenshot(browser, site.url, name, 'en')
    expect(picture.toString('latin1', 8, 12)).toBe('WEBP')
    expect(
      ['ko', 'en'].filter((set) => !existsSync(`site/screenshots/${set}/${name}.webp`)),
    ).toEqual([])
  },
)
