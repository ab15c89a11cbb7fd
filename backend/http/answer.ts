import type { ErrorBody } from '../../contract/api/common.ts'
import { Failure, failure } from '../base/errors.ts'
import { TooManyRequests } from '../base/limits.ts'
import type { Incoming, Route } from './route.ts'

/** Whatever happens becomes an answer: a refusal in its own words, a fault in general ones. */
export async function answerCall(route: Route, incoming: Incoming): Promise<Response> {
  try {
    // Before its turn has come, which may take minutes.
    incoming.body.requireAtMost(route.largestBody)
    return await route.answer(incoming)
  } catch (error) {
    if (error instanceof Failure) return refuse(error)
    incoming.services.log(`${route.method} ${route.path}`, error)
    return refuse(failure('SERVER_ERROR'))
  }
}

export function refuse(error: Failure): Response {
  const headers: Record<string, string> =
    error instanceof TooManyRequests ? { 'Retry-After': String(error.retryAfterSeconds) } : {}
  const body: ErrorBody = { message: error.message, code: error.code }
  return Response.json(body, { status: error.status, headers })
}
