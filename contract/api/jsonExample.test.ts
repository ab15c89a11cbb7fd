import { expect, test } from 'vitest'
import { jsonExample } from './jsonExample.ts'

test.each([1500, 50_000])('a list of %i levels stays the text that it is', (levels) => {
  const exampleValue = '['.repeat(levels) + ']'.repeat(levels)
  const row = { fieldName: 'list', type: 'ARRAY', exampleValue, depth: 0 } as const
  const blank = { required: false, defaultValue: '', enumValues: '', description: '', length: '' }
  expect(JSON.parse(jsonExample([{ ...row, ...blank }]))).toEqual({ list: [exampleValue] })
})
