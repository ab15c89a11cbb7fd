import type { HeaderRowBody } from '../../contract/api/rows.ts'
import { numbered } from '../content/content.ts'
import type { Body } from './bodies.ts'

export type Header = Omit<HeaderRowBody, 'sortOrder'>

/** Examples and the test console name the usual types by themselves. A form can't be sent under another one. */
export function withContentType(headers: readonly Header[], { type, isForm }: Body) {
  const named = headers.find(isContentType)
  const isTold = named?.valueExample && (!isForm || /form-/i.test(named.valueExample))
  if (type === null || isTold) return numbered(headers)
  const row = { keyName: 'Content-Type', description: '', ...named, valueExample: type }
  return numbered(named ? headers.with(headers.indexOf(named), row) : [...headers, row])
}

export function hasKey(rows: readonly Named[], keyName: string): boolean {
  return rows.some((row) => isNamed(row, keyName))
}

interface Named {
  readonly keyName: string
}

export const isContentType = (row: Named) => isNamed(row, 'Content-Type')

const isNamed = (row: Named, keyName: string) => row.keyName.toLowerCase() === keyName.toLowerCase()
