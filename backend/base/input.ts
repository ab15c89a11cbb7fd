import { type ZodType, z } from 'zod'
import { failure } from './errors.ts'

/** The JSON that a call sent, in the pieces that arrived; nothing at all is an empty record. */
export function parseBody<Body>(schema: ZodType<Body>, pieces: readonly Uint8Array[]): Body {
  const text = new TextDecoder().decode(Buffer.concat(pieces))
  let value: unknown
  try {
    value = text === '' ? {} : JSON.parse(text)
  } catch {
    throw failure('VALIDATION_FAILED')
  }
  return checked(schema, value)
}

export function checked<Value>(schema: ZodType<Value>, value: unknown): Value {
  const result = schema.safeParse(value)
  if (!result.success) throw failure('VALIDATION_FAILED')
  return result.data
}

export const id = z.number().int().positive()

/** Ids without repetition. */
export const ids = z.array(id).transform((values) => [...new Set(values)])

/** A name that has to be there, trimmed. */
export const name = z.string().transform(requireName)

export const LONGEST_NAME = 120

export function requireName(text: string): string {
  const name = text.trim()
  if (name === '') throw failure('NAME_REQUIRED')
  if (name.length > LONGEST_NAME) throw failure('NAME_TOO_LONG')
  return name
}

export const role = z.enum(['VIEWER', 'WORKER', 'EDITOR', 'ADMIN'])

/** The trimmed, lower-case form in which addresses are stored. */
export const email = z.string().transform((text) => {
  const address = text.trim().toLowerCase()
  if (!isEmail(address)) throw failure('INVALID_EMAIL')
  return address
})

export function isEmail(address: string): boolean {
  return address.length <= 254 && /^[^\s@]+@[^\s@]+\.[^\s@]+$/.test(address)
}

/** For a value of the query: an id as digits. */
export const queryId = z
  .string()
  .regex(/^[0-9]{1,15}$/)
  .transform(Number)

/** For a value of the query that may be repeated. */
export const queryList = z.union([z.string().transform((value) => [value]), z.array(z.string())])
