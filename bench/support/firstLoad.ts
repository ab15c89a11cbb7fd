import type { Browser, Page, Request } from 'playwright-core'

export interface FirstLoad {
  /** The scripts as they travelled, with their headers. */
  readonly kibibytes: number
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
    const scripts: Request[] = []
    page.on('request', (request) => {
      if (request.resourceType() === 'script') scripts.push(request)
    })
    await page.goto(url, { waitUntil: 'networkidle' })
    await act(page)
    let bytes = 0
    let code = ''
    for (const script of scripts) {
      const { responseHeadersSize, responseBodySize } = await script.sizes()
      bytes += responseHeadersSize + responseBodySize
      code += await (await script.response())?.text()
    }
    return { kibibytes: Math.ceil(bytes / 1024), code }
  } finally {
    await page.close()
  }
}
