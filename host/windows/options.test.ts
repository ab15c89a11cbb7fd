import type { Session } from 'electron'
import { expect, test } from 'vitest'
import { resolveConfiguration } from '../configuration.ts'
import { windowOptions } from './options.ts'

const large = { width: 2560, height: 1400 }
/** A laptop whose 1920 × 1080 points Windows enlarges to 175 %. */
const laptop = { width: 1097, height: 569 }

test.each([
  [[large], { width: 1440, height: 920, minWidth: 960, minHeight: 640 }],
  [[laptop, large], { width: 1097, height: 569, minWidth: 960, minHeight: 569 }],
  [[large, laptop], { width: 1440, height: 920, minWidth: 960, minHeight: 569 }],
])('no window has to be larger than a screen', (workAreas, size) => {
  const environment = {
    platform: 'win32',
    arch: 'x64',
    configuration: resolveConfiguration({ file: {}, env: {}, isPackaged: false }),
    session: {} as Session,
    workAreas,
    prefersDark: false,
    preload: '',
    icon: '',
  } as const
  expect(windowOptions(environment)).toMatchObject(size)
})
