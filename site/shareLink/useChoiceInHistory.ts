import { useCallback, useEffect, useState } from 'react'
import { isPlainRecord } from '../../ui/core/isPlainRecord.ts'
import type { ChoiceState, TreeChoice } from '../../ui/editors/published/useTreeReading.ts'

/**
 * Each choice is an entry of the browser's history, so that Back, Forward and a reload lead to it again. The address
 * stays: no document of a link has one of its own.
 */
export function useChoiceInHistory(): ChoiceState {
  const [choice, setChoice] = useState(choiceOfEntry)
  useEffect(() => {
    // Else a phone moves what it still shows to where the next document was left.
    window.history.scrollRestoration = 'manual'
    const follow = () => setChoice(choiceOfEntry())
    window.addEventListener('popstate', follow)
    return () => window.removeEventListener('popstate', follow)
  }, [])

  const choose = useCallback((next: TreeChoice) => {
    setChoice(next)
    if (JSON.stringify(next) === JSON.stringify(choiceOfEntry())) return
    window.history.pushState({ choice: next }, '')
  }, [])
  return { choice, choose }
}

function choiceOfEntry(): TreeChoice | null {
  const { choice } = isPlainRecord(window.history.state) ? window.history.state : {}
  if (!isPlainRecord(choice)) return null
  const { kind, id, key } = choice
  if (kind === 'document' && typeof id === 'number') return { kind, id }
  return kind === 'category' && typeof key === 'string' ? { kind, key } : null
}
