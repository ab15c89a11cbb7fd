import axe, { type RunOptions } from 'axe-core'
import type { Page } from 'playwright-core'

/** What axe objects to, and what is meant to be so. */
const EXCEPTIONS: readonly { readonly rule: string; readonly at: string }[] = [
  // Named by what they do; they show the code of the other language, and an id.
  { rule: 'label-content-name-mismatch', at: '.app-header-actions > .app-button, .app-badge' },
  // Named by what it opens; who is signed in is its description.
  { rule: 'label-content-name-mismatch', at: '.app-header-account' },
  // Its count is its description.
  { rule: 'label-content-name-mismatch', at: '.app-navigation-item' },
  // Named by a sentence about what stands in them.
  { rule: 'label-content-name-mismatch', at: '.docs-draft-heading, .app-tree-main' },
  // Each stands under a heading of its own.
  { rule: 'landmark-unique', at: '.spec-schema-list' },
  // The numbers of the lines, which nobody has to read.
  { rule: 'color-contrast', at: '.docs-reference-code-block > [aria-hidden]' },
]

const CHECKS: readonly (RunOptions & { readonly theme: string })[] = [
  { theme: 'dark', runOnly: ['color-contrast'] },
  { theme: 'light' },
]

/** What axe finds wrong with the page as it is, in both themes. Leaves it light and without motion. */
export async function accessibilityFaults(page: Page): Promise<string[]> {
  // A colour on its way to another one is none of the design.
  await page.emulateMedia({ reducedMotion: 'reduce' })
  const isThere = await page.evaluate(() => 'axe' in window)
  if (!isThere) await page.addScriptTag({ content: axe.source })
  return page.evaluate(
    async ([checks, exceptions]) => {
      const faults: string[] = []
      for (const { theme, ...options } of checks) {
        document.documentElement.dataset.theme = theme
        const { violations } = await window.axe.run({
          ...options,
          resultTypes: ['violations'],
          elementRef: true,
        })
        for (const { id, help, nodes } of violations) {
          const isMeant = (element: Element | undefined) =>
            exceptions.some(({ rule, at }) => rule === id && element?.matches(at))
          const wrong = nodes.filter(({ element }) => !isMeant(element))
          faults.push(...wrong.map(({ html }) => `${theme}: ${help}: ${html}`))
        }
      }
      return faults
    },
    [CHECKS, EXCEPTIONS] as const,
  )
}

declare global {
  interface Window {
    readonly axe: typeof axe
  }
}
