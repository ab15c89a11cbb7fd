import { existsSync, readFileSync } from 'node:fs'
import { expect, it } from 'vitest'
import { SERVICE } from './service.ts'

const named = readFileSync('docs/claims.md', 'utf8').match(/(?<=`)[\w./-]+(?=`)/g) ?? []

it('has every promise of the operator in the list of claims, and no other', () => {
  const { git, ...others } = SERVICE
  const promises = [...Object.keys(others), ...Object.keys(git).map((name) => `git.${name}`)]
  const listed = named.flatMap((name) => /^SERVICE\.(.+)/.exec(name)?.[1] ?? [])
  expect(new Set(listed)).toEqual(new Set(promises))
})

it('finds the code that the list names', () => {
  expect(named.filter((name) => /^\w+\//.test(name) && !existsSync(name))).toEqual([])
})
