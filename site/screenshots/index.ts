import type { AppLanguage } from '../../contract/desktop.ts'

export const SCREENSHOT_NAMES = [
  'document-workspace-screen',
  'document-editor-screen',
  'draft-workflow-screen',
  'customer-share-screen',
  'review-workflow-screen',
  'received-documents-screen',
  'deployment-management-screen',
  'api-test-workspace-screen',
  'ai-integration-screen',
  'git-automation-screen',
] as const

export type ScreenshotName = (typeof SCREENSHOT_NAMES)[number]

export const SCREENSHOT_SIZE = { width: 1440, height: 900 } as const

/** A screenshot as a page shows it. Both texts are in the page's language. */
export interface Picture {
  readonly title: string
  readonly image: ScreenshotName
  readonly alt: string
}

/** `npm run screenshots` takes them from the demo, with the Korean and the English interface. */
const PRODUCT_SCREENSHOTS = import.meta.glob<string>('./*/*.webp', {
  eager: true,
  import: 'default',
})

/** None for a new name: the build that its picture is taken from has to work without it. */
export function screenshotUrl(name: ScreenshotName, language: AppLanguage = 'ko') {
  return PRODUCT_SCREENSHOTS[`./${language}/${name}.webp`]
}
