import { useCallback, useState } from 'react'
import { errorText } from '../errorText.ts'
import { failed, type Message, NO_MESSAGE } from '../message.ts'

export interface ActionChannel<Action> {
  /** The action that runs now. */
  readonly running: Action | null
  readonly message: Message
  /** True when the task succeeded; its answer is the message to show. */
  readonly run: (
    action: Action,
    task: () => Promise<Message>,
    failedText: string,
  ) => Promise<boolean>
  readonly clearMessage: () => void
}

/** The place where a group of actions reports. A message goes with the user or workspace it was about. */
export function useActionChannel<Action>(owner: number | null): ActionChannel<Action> {
  const [running, setRunning] = useState<Action | null>(null)
  const [shown, setShown] = useState({ owner, message: NO_MESSAGE })
  if (shown.owner !== owner) setShown({ owner, message: NO_MESSAGE })

  const run: ActionChannel<Action>['run'] = async (action, task, failedText) => {
    const show = (message: Message) => setShown({ owner, message })
    setRunning(action)
    show(NO_MESSAGE)
    try {
      show(await task())
      return true
    } catch (failure) {
      show(failed(errorText(failure, failedText)))
      return false
    } finally {
      setRunning(null)
    }
  }
  const clearMessage = useCallback(
    () => setShown((last) => (last.message.text ? { ...last, message: NO_MESSAGE } : last)),
    [],
  )
  return { running, message: shown.message, run, clearMessage }
}
