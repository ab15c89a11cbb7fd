import { parseExactJson } from '../../../contract/json/exactJson.ts'
import { normalizeJsonLike } from '../../../contract/json/jsonLike.ts'

/** The value that a JSON text describes as people type it; undefined for any other text. */
export function parseSample(text: string): unknown {
  for (const write of [String, jsonOfTyped]) {
    try {
      return parseExactJson(write(text))
    } catch {}
  }
  return undefined
}

/** People write comments into a body, and a variable where a number would stand, without quotation marks. */
function jsonOfTyped(text: string): string {
  return normalizeJsonLike(text).replace(/"[^"\\]*(?:\\.[^"\\]*)*"?|\{\{[^{}]*\}\}/g, (found) =>
    found.startsWith('"') ? found : `"${found}"`,
  )
}
