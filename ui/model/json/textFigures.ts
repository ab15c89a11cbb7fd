import { getAppLocale } from '../../core/language/languageStore.ts'

export function formatNumber(value: number): string {
  return value.toLocaleString(getAppLocale())
}

export function formatByteCount(bytes: number): string {
  if (bytes < 1024) return `${formatNumber(bytes)} B`
  if (bytes < 1024 * 1024) return `${(bytes / 1024).toFixed(1)} KB`
  return `${(bytes / 1024 / 1024).toFixed(1)} MB`
}

export function utf8ByteLength(text: string): number {
  return new TextEncoder().encode(text).length
}

export function countLines(text: string): number {
  return text === '' ? 0 : text.split(/\r\n|\r|\n/).length
}
