import { useCallback, useState, useSyncExternalStore } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { readCurrentUser } from '../session/currentUser.ts'

/**
 * What the user has written to somebody and not sent yet, by what it is about ("document-draft:7"):
 * memos, reasons, questions. It outlives the dialog and the page, but not the window.
 */
let texts: ReadonlyMap<string, string> = new Map()
let authorId: Id | null = null
const listeners = new Set<() => void>()

export function readUnsentText(about: string): string {
  return ownTexts().get(about) ?? ''
}

/** An empty text stands for one that was sent or given up. */
export function keepUnsentText(about: string, text: string): void {
  const others = [...ownTexts()].filter(([key]) => key !== about)
  replaceTexts(text ? [...others, [about, text]] : others)
}

export function forgetUnsentTexts(): void {
  replaceTexts([])
}

export function hasUnsentText(): boolean {
  return [...ownTexts().values()].some((text) => text.trim() !== '')
}

export function useHasUnsentText(): boolean {
  return useSyncExternalStore(subscribe, hasUnsentText)
}

/** For a field that begins with `otherwise` where nothing is kept. Another subject needs another `key`. */
export function useUnsentText(
  about: string,
  otherwise = '',
): readonly [text: string, change: (text: string) => void] {
  const kept = useSyncExternalStore(subscribe, () => readUnsentText(about))
  // React listens to the texts only after it has drawn the field. A key pressed before that would be
  // undone, but for this state, which has the field drawn anew.
  const [typed, setTyped] = useState<string | null>(null)
  const change = useCallback(
    (text: string) => {
      setTyped(text)
      keepUnsentText(about, text === otherwise ? '' : text)
    },
    [about, otherwise],
  )
  return [kept || (typed === '' ? '' : otherwise), change]
}

/** While nobody is signed in they wait for their author, and another user never sees them. */
function ownTexts(): ReadonlyMap<string, string> {
  const user = readCurrentUser()
  if (user && user.id !== authorId) {
    authorId = user.id
    texts = new Map()
  }
  return texts
}

function replaceTexts(entries: readonly (readonly [string, string])[]): void {
  texts = new Map(entries)
  for (const listener of [...listeners]) listener()
}

function subscribe(listener: () => void): () => void {
  listeners.add(listener)
  return () => listeners.delete(listener)
}
