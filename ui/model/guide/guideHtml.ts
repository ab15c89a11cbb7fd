import { escapeHtml } from './escapeHtml.ts'

export interface GuideHtmlOptions {
  readonly allowTables?: boolean
  readonly allowStructuredBlocks?: boolean
}

export function normalizeGuideHtml(text: string, _options: GuideHtmlOptions = {}): string {
  return escapeHtml(text.trim())
}
