import { ApiError } from '../http/apiError.ts'
import type { Loss } from './place.tsx'

/** Null when the failure says nothing about the target itself. */
export function lossOf(failure: unknown): Loss | null {
  if (!(failure instanceof ApiError)) return null
  if (failure.status === 403) return 'refused'
  return failure.status === 404 || failure.status === 410 ? 'deleted' : null
}
