import { type ZodType, z } from 'zod'
import { ROLE_ORDER_ASCENDING } from '../../contract/api/workspaces.ts'
import { failure } from '../base/errors.ts'

/** Describing each of 100,000 wrong items takes half a second. */
const UNTIL_FIRST_FAULT: z.core.ParseContextInternal<z.core.$ZodIssue> = { abortEarly: true }

/** A text or list beyond its `.max()` is too large; everything else that doesn't fit is invalid. */
export function checked<Value>(schema: ZodType<Value>, value: unknown): Value {
  const result = schema.safeParse(value, UNTIL_FIRST_FAULT)
  if (result.success) return result.data
  const isTooLarge = result.error.issues.some(
    (issue) => issue.code === 'too_big' && (issue.origin === 'string' || issue.origin === 'array'),
  )
  throw failure(isTooLarge ? 'TOO_LARGE' : 'VALIDATION_FAILED')
}

/** Of titles, addresses and labels: lists and notifications repeat them thousands of times. */
export const LONGEST_LINE = 2000

export const line = z.string().max(LONGEST_LINE)

export const MOST_ROWS = 10_000

/** The length is looked at before the items are. */
export const rows = <Row extends ZodType>(row: Row) => z.array(row).max(MOST_ROWS)

const MOST_IDS = 100_000

/** `abort`: a wrong one ends the check of its list. */
export const id = z.number().int({ abort: true }).positive({ abort: true })

export const idList = z.array(id).max(MOST_IDS)

/** Ids without repetition. */
export const ids = idList.transform((values) => [...new Set(values)])

/** A name that has to be there, trimmed. */
export const name = z.string().transform(requireName)

export const LONGEST_NAME = 120

export function requireName(text: string): string {
  const name = text.trim()
  if (name === '') throw failure('NAME_REQUIRED')
  if (name.length > LONGEST_NAME) throw failure('NAME_TOO_LONG')
  return name
}

export const role = z.enum(ROLE_ORDER_ASCENDING)

/** The trimmed, lower-case form in which addresses are stored. */
export const email = z.string().transform((text) => {
  const address = text.trim().toLowerCase()
  if (!isEmail(address)) throw failure('INVALID_EMAIL')
  return address
})

export function isEmail(address: string): boolean {
  return address.length <= 254 && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)
}

/** For a member that callers send and nothing here needs. */
export const unread = z.unknown().optional()

/** For a value of the query: an id as digits. */
export const queryId = z
  .string()
  .regex(/^[0-9]{1,15}$/)
  .transform(Number)

/** For a value of the query that may be repeated. */
export const queryList = z.union([z.string().transform((value) => [value]), z.array(z.string())])
