import type { Page } from 'playwright-core'

/** Until its script has taken over what the build wrote, a public page answers no press. React then marks its root. */
export async function comesToLife(page: Page): Promise<void> {
  await page.waitForFunction(() => {
    const root = document.getElementById('root') ?? {}
    return Object.keys(root).some((key) => key.startsWith('__reactContainer'))
  })
}
