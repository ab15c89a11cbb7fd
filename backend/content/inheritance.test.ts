import { expect, test } from 'vitest'
import { type CategorySettings, inheritedSettings } from './inheritance.ts'

const category = (id: number, baseUrl: string | null, ...keys: string[]): CategorySettings => ({
  id,
  name: `C${id}`,
  baseUrl,
  headers: keys.map((keyName, sortOrder) => ({
    keyName,
    valueExample: `from ${id}`,
    description: '',
    sortOrder,
  })),
})

test('the nearest base URL holds, and a header replaces an outer one in its place', () => {
  const settings = inheritedSettings([
    category(1, 'https://a', 'Accept', 'X-Team'),
    category(2, 'https://b'),
    category(3, null, 'X-New', 'x-team'),
  ])
  expect(settings).toMatchObject({
    effectiveBaseUrl: 'https://b',
    baseUrlInherited: true,
    baseUrlSourceCategoryId: 2,
    headersInherited: true,
  })
  expect(settings.effectiveHeaders.map((row) => [row.id, row.keyName, row.valueExample])).toEqual([
    [10_001_000, 'Accept', 'from 1'],
    [10_003_001, 'x-team', 'from 3'],
    [10_003_000, 'X-New', 'from 3'],
  ])
})

test('a top-level category without a base URL does not claim to inherit one', () => {
  expect(inheritedSettings([category(1, null, 'Accept')])).toMatchObject({
    effectiveBaseUrl: null,
    baseUrlInherited: false,
    baseUrlSourceCategoryName: null,
    headersInherited: false,
  })
})
