import { z } from 'zod'
import { line, name } from '../base/input.ts'
import { headerRows } from '../documents/content.ts'

export const baseUrl = line.nullish().transform((sent) => sent?.trim().replace(/\/$/, '') || null)

export const guideContent = z
  .string()
  .nullish()
  .transform((sent) => sent ?? '')

export const categoryContent = z.object({ name, baseUrl, headers: headerRows, guideContent })
