/*
 * Checks how the addresses of the backend, the application and a public link follow from the
 * desktop bridge, the build settings and the page's location. The backend cases set these up
 * before they import the module, because that address is fixed at import. The other two are worked
 * out at each call, so one import serves several set-ups in a row.
 */
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'

// Without this a later case would get the cached module, and with it the backend address of the
// first case.
beforeEach(() => vi.resetModules())

afterEach(() => {
  vi.unstubAllEnvs()
  Reflect.deleteProperty(window, 'quorvaneDesktop')
  window.history.replaceState({}, '', '/')
})

function openDesktop(values: object) {
  // `configurable` lets a test replace the bridge a second time and lets `afterEach` delete it.
  Object.defineProperty(window, 'quorvaneDesktop', { configurable: true, value: values })
}

describe('the address of the backend', () => {
  // The page of these tests is on the host "localhost".
  it.each([
    { bridge: 'http://127.0.0.1:9000/', build: 'https://a.example', url: 'http://127.0.0.1:9000' },
    { bridge: undefined, build: 'https://a.example/', url: 'https://a.example' },
    { bridge: undefined, build: 'http://127.0.0.1:8080', url: 'http://localhost:8080' },
    { bridge: undefined, build: undefined, url: 'http://localhost:8080' },
    { bridge: undefined, build: '', url: '' },
  ])('is $url for the host’s $bridge and the build’s $build', async ({ bridge, build, url }) => {
    if (bridge) openDesktop({ apiBaseUrl: bridge })
    // An empty setting is stubbed too: it yields an empty address, while an absent one yields the
    // local backend.
    if (build !== undefined) vi.stubEnv('API_BASE_URL', build)
    const { API_BASE_URL } = await import('./baseUrls.ts')
    // Without a bridge a loopback number becomes the page's "localhost", port kept; the bridge's
    // address keeps its host.
    expect(API_BASE_URL).toBe(url)
  })
})

describe('the address of the application', () => {
  it('is the page’s own, but for a desktop page from a development server', async () => {
    const { getAppBaseUrl } = await import('./baseUrls.ts')
    expect(getAppBaseUrl()).toBe('http://localhost:3000')
    openDesktop({ apiBaseUrl: 'https://api.example/' })
    expect(getAppBaseUrl()).toBe('https://api.example')
    // The setting wins over the bridge's address, and loses its blanks before its slashes.
    vi.stubEnv('APP_BASE_URL', ' https://app.example// ')
    expect(getAppBaseUrl()).toBe('https://app.example')
    openDesktop({})
    vi.stubEnv('APP_BASE_URL', '')
    expect(getAppBaseUrl()).toBe('http://localhost:5173')
  })
})

describe('the address of a public link', () => {
  it.each([
    ['T', '/', '/public/T'],
    [{ token: 'T', categoryPath: ['Orders', ' ', 'Sync API'] }, '/', '/public/orders-sync-api/T'],
    [
      { token: 'T', categoryPath: [], leadDocumentTitle: "주문 “조회” it's" },
      '/',
      '/public/주문-조회-its/T',
    ],
    [{ token: 'T', categoryPath: null, leadDocumentTitle: null, label: '?!' }, '/', '/public/T'],
    [{ token: 'T', label: 'a'.repeat(100) }, '/index.html', `/public/${'a'.repeat(64)}/T`],
    ['T', '/app/public/s/t', '/app/public/T'],
    ['T', '/publications/DEMO', '/publications/public/T'],
  ])('of %j on the page %s ends in %s', async (link, page, expected) => {
    // The page decides what precedes "/public": "/publications/DEMO" loses only "/DEMO", because
    // "public" must be a whole segment to be cut.
    window.history.replaceState({}, '', page)
    const { buildPublicShareUrl } = await import('./publicShareUrl.ts')
    expect(buildPublicShareUrl(link)).toBe(`http://localhost:3000${expected}`)
  })

  it('lies on the workspace’s own domain when it has one', async () => {
    const { buildPublicShareUrl } = await import('./publicShareUrl.ts')
    const link = { token: 'T', label: 'A', customDomain: 'docs.partner.example' }
    expect(buildPublicShareUrl(link)).toBe('https://docs.partner.example/public/a/T')
  })
})
