import { readdirSync, readFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, it } from 'vitest'

const INNERMOST_RULE = /([^{}]+)\{([^{}]*)\}/g
const SCROLLS = /overflow(-[xy])?:[^;]*\b(auto|scroll)\b/
const IS_POSITIONED = /position: (relative|absolute|fixed|sticky)/

// Else the hidden labels in it are placed in an outer box, and make that scroll into nothing.
it('every box that scrolls is positioned', () => {
  const files = ['ui', 'site'].flatMap((folder) =>
    readdirSync(folder, { recursive: true, encoding: 'utf8' })
      .filter((name) => name.endsWith('.css'))
      .map((name) => join(folder, name)),
  )
  const scrollBoxes = files.flatMap((file) =>
    [...readFileSync(file, 'utf8').matchAll(INNERMOST_RULE)]
      .map(([, selector = '', styles = '']) => ({ name: `${file}: ${selector.trim()}`, styles }))
      .filter(({ styles }) => SCROLLS.test(styles)),
  )
  const unpositioned = scrollBoxes.filter(({ styles }) => !IS_POSITIONED.test(styles))
  expect(scrollBoxes).not.toEqual([])
  expect(unpositioned.map(({ name }) => name)).toEqual([])
})
