import { useState } from 'react'
import type { CurrentUser } from '../../../contract/api/account.ts'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { errorText } from '../../core/errorText.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import type { Team } from '../../core/screens/administration.ts'

export const MAX_NAME_LENGTH = 120

export type DisplayName = ReturnType<typeof useDisplayName>

/** The field for the user's own name. Until something is typed it shows the stored one. */
export function useDisplayName(user: CurrentUser, updateProfile: Team['updateProfile']) {
  const [typed, setTyped] = useState<string | null>(null)
  const [status, setStatus] = useState(NO_MESSAGE)
  const [isSaving, setSaving] = useState(false)
  const text = typed ?? user.displayName
  const displayName = text.trim()
  const objection = objectionTo(displayName, user.displayName.trim())
  const canSave = objection === null
  useUnsaved(canSave, 'screen')

  const save = async () => {
    setStatus(objection ?? NO_MESSAGE)
    if (objection) return
    setSaving(true)
    try {
      await updateProfile({ displayName })
      setTyped(null)
      setStatus(muted('이름을 저장했습니다.'))
    } catch (failure) {
      setStatus(failed(errorText(failure, '이름을 저장하지 못했습니다.')))
    }
    setSaving(false)
  }
  const type = (next: string) => {
    setTyped(next)
    setStatus(NO_MESSAGE)
  }
  return { text, status, isSaving, canSave, type, save }
}

function objectionTo(name: string, stored: string): Message | null {
  if (!name) return failed('이름을 입력해 주세요.')
  if (name.length > MAX_NAME_LENGTH) return failed('이름은 120자 이하로 입력해 주세요.')
  return name === stored ? muted('변경할 이름이 없습니다.') : null
}
