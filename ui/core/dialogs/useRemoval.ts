import { useCallback } from 'react'
import { flushSync } from 'react-dom'
import { translate } from '../language/translate.ts'
import { useQuestion } from './useQuestion.ts'

/** `held` names what holds more than the pressed row shows; it is null where that is all that goes. */
export type Remove = (held: string | null, remove: () => void) => Promise<void>

/**
 * For every press that takes something out of what is edited, since nothing brings it back: a row alone goes at
 * once, and about more there is a question.
 */
export function useRemoval(): Remove {
  const ask = useQuestion()
  return useCallback(
    async (held, remove) => {
      if (held === null) remove()
      else if (await ask(translate('"{0}" 안의 내용까지 모두 삭제할까요?', { 0: held }))) {
        // At once, as in a press: whoever removes it then looks for the next place of the focus.
        flushSync(remove)
      }
    },
    [ask],
  )
}
