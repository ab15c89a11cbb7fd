import { z } from 'zod'
import type { HeaderRowBody } from '../../contract/api/rows.ts'
import { line, name } from '../base/input.ts'
import { headerRows } from '../documents/content.ts'

/** What a category says itself: everything about it but its place. */
export interface CategoryContent {
  readonly name: string
  /** Null to inherit. */
  readonly baseUrl: string | null
  readonly headers: readonly HeaderRowBody[]
  readonly guideContent: string
}

export const baseUrl = line.nullish().transform((sent) => sent?.trim().replace(/\/$/, '') || null)

export const guideContent = z
  .string()
  .nullish()
  .transform((sent) => sent ?? '')

export const categoryContent = z.object({ name, baseUrl, headers: headerRows, guideContent })
