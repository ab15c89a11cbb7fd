import type { Time } from '../../contract/api/common.ts'

export const MINUTE_MS = 60 * 1000
export const DAY_MS = 24 * 60 * MINUTE_MS

export function later(time: Time, milliseconds: number): Time {
  return new Date(Date.parse(time) + milliseconds).toISOString()
}
