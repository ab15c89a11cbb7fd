/*
 * Draws the status line, the save button and an optional discard button below a grants editor. It
 * needs four members of Grants and leaves the types of set and grantee unknown, so editors of
 * different kinds of grants can share it.
 */
import { useRef } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { Grants } from './useGrants.ts'

interface GrantsFooterProps {
  readonly grants: Pick<
    Grants<unknown, unknown, string>,
    'changes' | 'isSaving' | 'message' | 'save'
  >
  /** Stands there while there is no message. */
  readonly hint: string
  readonly saveLabel: string
  /**
   * Without it there is no discard button.
   */
  readonly onDiscard?: () => void
}

/**
 * hint and saveLabel are shown as they come, so the caller translates them. The message is
 * translated here, and the hint shows through when its text is empty.
 */
export function GrantsFooter({ grants, hint, saveLabel, onDiscard }: GrantsFooterProps) {
  const t = useTranslator()
  // Both buttons are disabled by their own press.
  const footer = useRef<HTMLElement>(null)
  const { changes, isSaving, message, save } = grants
  return (
    <footer ref={footer} tabIndex={-1} className="admin-grants-footer">
      <StatusLine tone={message.tone} className="admin-grants-status">
        {t(message.text) || hint}
      </StatusLine>
      {onDiscard && (
        <Button
          size="md"
          disabled={changes.size === 0 || isSaving}
          nextFocus={footer}
          onClick={onDiscard}
        >
          {t('변경 취소')}
        </Button>
      )}
      <Button
        size="md"
        kind="primary"
        disabled={changes.size === 0}
        busy={isSaving}
        busyText={t('저장 중...')}
        nextFocus={footer}
        onClick={save}
      >
        {saveLabel}
      </Button>
    </footer>
  )
}
