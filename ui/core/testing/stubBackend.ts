import { vi } from 'vitest'

/** What a test's backend knows: "GET /api/workspaces", and the answer or how it is made. */
type Answers = Record<string, unknown>

export type StubbedBackend = ReturnType<typeof stubBackend>

/** Answers the calls of the page for the rest of the test. Whatever it does not know is a 404. */
export function stubBackend(answers: Answers) {
  const calls: string[] = []
  vi.stubGlobal('fetch', async (address: string, { method = 'GET', body }: RequestInit = {}) => {
    const { pathname, searchParams } = new URL(address, 'http://localhost')
    const call = `${method} ${pathname}`
    calls.push(call)
    const known = call in answers ? answers[call] : refusal(404)
    const sent = typeof body === 'string' ? JSON.parse(body) : undefined
    const answer = await (typeof known === 'function'
      ? known(sent, Object.fromEntries(searchParams))
      : known)
    if (answer === NO_NETWORK) throw new TypeError('Failed to fetch')
    return answer instanceof Response ? answer.clone() : toResponse(200, answer)
  })
  return {
    answers,
    calls,
    countOf: (call: string) => calls.filter((one) => one === call).length,
  }
}

export const NO_NETWORK = Symbol('no network')

export function refusal(status: number, message = 'refused', code = 'REFUSED'): Response {
  return toResponse(status, { message, code })
}

/** An answer that arrives when the test says so. */
export function heldAnswer<Value>() {
  let give: (value: Value) => void = () => {}
  const answer = new Promise<Value>((resolve) => {
    give = resolve
  })
  return { answer: () => answer, give }
}

function toResponse(status: number, body: unknown): Response {
  return new Response(body === undefined ? null : JSON.stringify(body), {
    status: body === undefined ? 204 : status,
    headers: { 'Content-Type': 'application/json' },
  })
}
