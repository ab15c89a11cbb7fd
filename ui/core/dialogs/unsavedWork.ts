import { translate } from '../language/translate.ts'
import { confirmAction } from './decisionQueue.ts'

/** Asks before a step that would drop unsaved changes; true when there are none. */
export async function mayLeaveUnsavedWork(
  hasUnsavedWork: boolean,
  confirm: (message: string) => Promise<boolean> = confirmAction,
): Promise<boolean> {
  return (
    !hasUnsavedWork ||
    (await confirm(translate('저장하지 않은 변경사항이 있습니다.\n저장하지 않고 이동할까요?')))
  )
}
