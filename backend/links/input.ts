import { z } from 'zod'
import type { Time } from '../../contract/api/common.ts'
import { ids, line } from '../http/input.ts'
import { plainPassword } from './passwords.ts'

/** A time without a zone is one on a clock in Seoul, where the form shows it. */
const expiry = z.iso.datetime({ local: true, offset: true }).transform((text): Time => {
  const hasZone = /(?:Z|[+-]\d\d:\d\d)$/.test(text)
  return new Date(hasZone ? text : `${text}+09:00`).toISOString()
})

export const newLink = z.object({
  targetType: z.enum(['DOCUMENT', 'CATEGORY']),
  publishedDocumentIds: ids,
  label: line.trim(),
  /** Null for an open link. */
  password: z
    .string()
    .max(1024)
    .nullish()
    .transform((text) => plainPassword(text ?? '') || null),
  expiresAt: expiry.nullable().default(null),
  requestKey: line.min(1).nullable().default(null),
})
