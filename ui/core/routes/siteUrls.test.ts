import { describe, expect, it } from 'vitest'
import { publicBasePath } from './siteUrls.ts'

const TOKEN = 'AbCdEfGhIjKlMnOpQr_-'

describe('publicBasePath', () => {
  it.each([
    ['/', ''],
    ['/index.html', ''],
    [`/public/orders/${TOKEN}`, ''],
    ['/base/tools/json-formatter', '/base'],
    ['/base/Security', '/base'],
    ['/publicity/', '/publicity'],
    ['/git-integration', '/git-integration'],
  ])('%s', (path, expected) => expect(publicBasePath(path)).toBe(expected))
})
