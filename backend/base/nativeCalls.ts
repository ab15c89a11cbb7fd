// A thread that is ended in the middle of a call of the SQLite package takes the whole process with it.
// So it says when it is in one, in memory that it shares with the main thread, and is ended between two.
import { setTimeout as pause } from 'node:timers/promises'
import { workerData } from 'node:worker_threads'

const IN_CALL = 1
const ENDING = 2

/** Goes to a thread as the member `nativeCalls` of its data. */
export function createNativeCalls(): Int32Array {
  return new Int32Array(new SharedArrayBuffer(Int32Array.BYTES_PER_ELEMENT))
}

/** Lets the thread begin no further call, and waits for the one that it is in. */
export async function stopNativeCalls(calls: Int32Array, hasExited: () => boolean) {
  Atomics.or(calls, 0, ENDING)
  while (Atomics.load(calls, 0) & IN_CALL && !hasExited()) await pause(1)
}

const ownCalls: Int32Array | undefined = workerData?.nativeCalls

/** In a thread that is being ended it never returns. Calls of it must not be nested. */
export function nativeCall<Result>(call: () => Result): Result {
  if (!ownCalls) return call()
  while (Atomics.compareExchange(ownCalls, 0, 0, IN_CALL) !== 0) Atomics.wait(ownCalls, 0, ENDING)
  try {
    return call()
  } finally {
    Atomics.and(ownCalls, 0, ~IN_CALL)
  }
}
