/*
 * Shows whether the writing policy is saved and offers to save or discard the changes. The state
 * and both actions come from the policy object, so the bar itself remembers nothing. Pressing
 * either button hands the focus to an element that the caller names.
 */
import { Check } from 'lucide-react'
import type { RefObject } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { Dot } from '../../core/components/Dot.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { WritingPolicy } from './useWritingPolicy.ts'

interface SaveBarProps {
  readonly policy: WritingPolicy
  /** Both buttons are of no use after their press, and the bar may be gone. */
  readonly nextFocus: RefObject<HTMLElement | null>
}

export function SaveBar({ policy, nextFocus }: SaveBarProps) {
  const t = useTranslator()
  const { isUnsaved, isSaving } = policy
  // Discard exists only while something is unsaved, and is disabled during a save so that the
  // values being sent aren't thrown away. Save stays in place and is disabled when there is
  // nothing to save.
  return (
    <div className="admin-save-bar">
      <div>
        <SaveStatus policy={policy} />
      </div>
      {isUnsaved && (
        <Button size="md" disabled={isSaving} nextFocus={nextFocus} onClick={policy.discard}>
          {t('변경 취소')}
        </Button>
      )}
      <Button
        size="md"
        kind="primary"
        disabled={!isUnsaved}
        busy={isSaving}
        busyText={t('저장 중...')}
        nextFocus={nextFocus}
        onClick={policy.save}
      >
        {t('변경사항 저장')}
      </Button>
    </div>
  )
}

function SaveStatus({ policy: { isSaving, isUnsaved, message } }: Pick<SaveBarProps, 'policy'>) {
  const t = useTranslator()
  // Pending work comes before any message. After a failed save the changes are still unsaved, so
  // the "unsaved" line and the error stand together; messages of another tone are held back until
  // nothing is pending.
  if (isSaving || isUnsaved) {
    return (
      <>
        <StatusLine className="admin-save-status">
          <Dot />
          {isSaving ? t('변경사항을 저장하고 있습니다.') : t('저장하지 않은 변경사항이 있습니다.')}
        </StatusLine>
        {message.tone === 'error' && <StatusLine tone="error">{t(message.text)}</StatusLine>}
      </>
    )
  }
  // Reached when nothing is unsaved or being saved. The outcome of the last action then replaces
  // the standing "saved" line below.
  if (message.text) return <StatusLine tone={message.tone}>{t(message.text)}</StatusLine>
  return (
    <StatusLine className="admin-save-status">
      <Check />
      {t('워크스페이스 설정이 저장되어 있습니다.')}
    </StatusLine>
  )
}
