import { useSyncExternalStore } from 'react'
import { flushSync } from 'react-dom'

let isPrinting = false
const listeners = new Set<() => void>()

/** For what is left out on a screen. It is there in time: the browser takes the page right after it has told. */
export function useIsPrinting(): boolean {
  return useSyncExternalStore(
    subscribe,
    () => isPrinting,
    () => false,
  )
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  // Once for all listeners: the window knows `follow` already.
  window.addEventListener('beforeprint', follow)
  window.addEventListener('afterprint', follow)
  return () => void listeners.delete(listener)
}

function follow({ type }: Event): void {
  isPrinting = type === 'beforeprint'
  flushSync(() => {
    for (const listener of listeners) listener()
  })
}
