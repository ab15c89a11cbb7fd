import { z } from 'zod'
import { headerRows } from '../content/content.ts'
import { line, name } from '../http/input.ts'

export const baseUrl = line.nullish().transform((sent) => sent?.trim().replace(/\/$/, '') || null)

export const guideContent = z
  .string()
  .nullish()
  .transform((sent) => sent ?? '')

export const categoryContent = z.object({ name, baseUrl, headers: headerRows, guideContent })
