import { useCallback } from 'react'
import { useExclusiveRun } from '../state/useExclusiveRun.ts'
import { confirmAction } from './decisionQueue.ts'

/** `confirmAction` for a question that goes with the component, or with its `owner`. */
export function useQuestion(owner: string | number | null = null) {
  const { run } = useExclusiveRun<'ask'>(owner)
  return useCallback(
    (message: string | Promise<string>) =>
      run('ask', (signal) =>
        typeof message === 'string'
          ? confirmAction(message, signal)
          : message.then((text) => confirmAction(text, signal)),
      ),
    [run],
  )
}
