import type { HeaderRowBody } from '../../contract/api/rows.ts'
import { numbered } from '../documents/content.ts'
import type { Body } from './bodies.ts'

export type Header = Omit<HeaderRowBody, 'sortOrder'>

/** JSON fields don't tell that a body is a form; the header does. */
export function withContentType(headers: readonly Header[], { form }: Body) {
  if (form === null || hasKey(headers, 'Content-Type')) return numbered(headers)
  return numbered([...headers, { keyName: 'Content-Type', valueExample: form, description: '' }])
}

export function hasKey(rows: readonly { readonly keyName: string }[], keyName: string): boolean {
  return rows.some((row) => row.keyName.toLowerCase() === keyName.toLowerCase())
}
