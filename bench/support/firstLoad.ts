import type { Browser, Page, Request } from 'playwright-core'

export interface FirstLoad {
  /** All that the page asked for, of whatever kind. */
  readonly urls: readonly string[]
  /** The scripts as they travelled, with their headers. */
  readonly kibibytes: number
  readonly scripts: readonly { readonly url: string; readonly bytes: number }[]
  readonly code: string
}

/** The JavaScript that a page loads before it rests, and for what is then done on it. */
export async function measureFirstLoad(
  browser: Browser,
  url: string,
  prepare: (page: Page) => Promise<unknown> = async () => {},
  act: (page: Page) => Promise<unknown> = async () => {},
): Promise<FirstLoad> {
  const page = await browser.newPage()
  try {
    await prepare(page)
    const requests: Request[] = []
    const urls: string[] = []
    page.on('request', (request) => {
      urls.push(request.url())
      if (request.resourceType() === 'script') requests.push(request)
    })
    await page.goto(url, { waitUntil: 'networkidle' })
    await act(page)
    const scripts = []
    let code = ''
    for (const request of requests) {
      const { responseHeadersSize, responseBodySize } = await request.sizes()
      scripts.push({ url: request.url(), bytes: responseHeadersSize + responseBodySize })
      code += await (await request.response())?.text()
    }
    const bytes = scripts.reduce((sum, script) => sum + script.bytes, 0)
    return { urls, kibibytes: Math.ceil(bytes / 1024), scripts, code }
  } finally {
    await page.close()
  }
}
