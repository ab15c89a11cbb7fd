/*
 * Tests the relay with a load function that records its requests and answers as each test needs.
 * The tests follow the life of a registration: how it is made, what ends it, and when its id and
 * its place become free again. Owners are plain numbers, 1 unless a test needs a second window.
 */
import { randomUUID } from 'node:crypto'
import { expect, test, vi } from 'vitest'
import { ApiReadRelay } from './readRelay.ts'

/**
 * Hides the global URL class within this module.
 */
const URL = 'https://quorvane.example/api/documents'
const REFUSED = 'Invalid or excessive API read registration'

test('a registered read reaches the backend without its id and frees its place when it is read', async () => {
  const { relay, requests } = relayTo(() => new Response('answer', { status: 203 }))
  const id = register(relay)
  const answer = await relay.fetch(read(id))
  expect(requests[0]?.headers.has('X-Quorvane-Read-Id')).toBe(false)
  expect(requests[0]?.headers.get('accept')).toBe('application/json')
  // The body has not been read yet, so the id is still taken. Reading it to the end in the next
  // line frees it.
  expect(() => relay.begin(id, 1)).toThrow(REFUSED)
  expect([answer.status, await answer.text()]).toEqual([203, 'answer'])
  expect(relay.cancel(id, 1)).toBe(false)
  expect(relay.begin(id, 1)).toBe(true)
})

test('reads without an id pass, and unknown ones fail', async () => {
  const { relay } = relayTo(() => new Response('answer'))
  expect(await (await relay.fetch(new Request(URL))).text()).toBe('answer')
  await expect(relay.fetch(read(randomUUID()))).rejects.toThrow('Unregistered API read')
})

test('at most 128 reads are open, each under a valid id of its own', async () => {
  // A 204 has no body, so its place is free as soon as fetch returns, with nothing to read.
  const { relay } = relayTo(() => new Response(null, { status: 204 }))
  const ids = Array.from({ length: 128 }, () => register(relay))
  expect(() => register(relay)).toThrow(REFUSED)
  await relay.fetch(read(ids[0] ?? ''))
  register(relay)
  expect(() => relay.begin('7', 1)).toThrow(REFUSED)
})

test('a read can be cancelled by its window, by the page that gives it up and when its window closes', async () => {
  const { relay } = relayTo(waitForCancellation)
  const byWindow = register(relay)
  const waiting = relay.fetch(read(byWindow))
  // Window 2 does not own this read, so its call changes nothing and the read goes on waiting.
  expect(relay.cancel(byWindow, 2)).toBe(false)
  expect(relay.cancel(byWindow, 1)).toBe(true)
  await expect(waiting).rejects.toMatchObject({ name: 'AbortError' })

  const page = new AbortController()
  const byPage = relay.fetch(read(register(relay), page.signal))
  page.abort()
  await expect(byPage).rejects.toMatchObject({ name: 'AbortError' })

  const closed = register(relay)
  const open = register(relay, 2)
  // Ends the read of window 1 before it was ever fetched, and leaves that of window 2 open.
  relay.cancelOwner(1)
  await expect(relay.fetch(read(closed))).rejects.toThrow('Unregistered API read')
  expect(relay.cancel(open, 2)).toBe(true)
})

test('the time limit covers the body, and giving the body up ends the read', async () => {
  // Has to come before the registration, because begin starts the timer.
  vi.useFakeTimers()
  const { relay } = relayTo(endlessBody, 30_000)
  const slow = await relay.fetch(read(register(relay)))
  const slowBody = slow.text()
  // The expectation is attached before the clock moves, so the rejection is never left unhandled.
  const late = expect(slowBody).rejects.toMatchObject({ name: 'AbortError' })
  await vi.advanceTimersByTimeAsync(30_000)
  await late
  vi.useRealTimers()

  const id = register(relay)
  const givenUp = await relay.fetch(read(id))
  // Giving up the body frees the entry, so there is nothing left to cancel.
  await givenUp.body?.cancel()
  expect(relay.cancel(id, 1)).toBe(false)
})

function relayTo(
  answer: (signal: AbortSignal) => Response | Promise<Response>,
  timeoutMs?: number,
) {
  const requests: Request[] = []
  const load = async (request: Request, signal: AbortSignal) => {
    requests.push(request)
    return await answer(signal)
  }
  return { relay: new ApiReadRelay({ load, timeoutMs }), requests }
}

function register(relay: ApiReadRelay, owner = 1): string {
  const id = randomUUID()
  relay.begin(id, owner)
  return id
}

function read(id: string, signal?: AbortSignal): Request {
  const headers = { 'X-Quorvane-Read-Id': id, accept: 'application/json' }
  return new Request(URL, { headers, signal })
}

/**
 * Never answers by itself. The reason of a plain abort is an AbortError, which the tests look for.
 */
function waitForCancellation(signal: AbortSignal): Promise<Response> {
  return new Promise((_resolve, reject) => {
    signal.addEventListener('abort', () => reject(signal.reason))
  })
}

/**
 * Sends one byte and then stays open, so only the signal can end the body.
 */
function endlessBody(signal: AbortSignal): Response {
  const body = new ReadableStream({
    start(controller) {
      controller.enqueue(new Uint8Array(1))
      signal.addEventListener('abort', () => controller.error(signal.reason))
    },
  })
  return new Response(body)
}
