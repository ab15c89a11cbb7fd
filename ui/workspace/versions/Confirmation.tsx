import { type ReactNode, type RefObject, useLayoutEffect, useRef } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { errorText } from '../../core/errorText.ts'
import { focusFirstOf } from '../../core/keyboard/listKeys.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import type { Impact, VersionAction } from './versionActions.ts'
import './Confirmation.css'
import '../../core/components/AnimatedCollapse.css'

interface ConfirmationProps {
  readonly action: VersionAction
  readonly versionNumber: number
  readonly isBusy: boolean
  readonly onCancel: () => void
  /** Hands over how far the user saw that it reaches. */
  readonly onConfirm: (shown: Impact | null) => void
}

/** What an action will do and how far that reaches, before it is done. */
export function Confirmation({
  action,
  versionNumber,
  isBusy,
  onCancel,
  onConfirm,
}: ConfirmationProps) {
  const t = useTranslator()
  const { impact } = action
  const { value, isLoading, failure } = useLoaded<Impact | null>(
    impact ? 'impact' : null,
    async () => impact?.read() ?? null,
    null,
  )
  const question = action.question(versionNumber)
  return (
    <section aria-label={action.kicker} className="review-confirm">
      <div>
        <p className="review-confirm-kicker">{action.kicker}</p>
        <strong>{question}</strong>
        {isLoading && <p className="review-confirm-figures">{t('불러오는 중...')}</p>}
        {value && (
          <dl className="review-confirm-figures">
            {value.figures.map(({ label, unit, count }) => (
              <div key={label}>
                <dt>{t(label)}</dt>
                <dd>{t(unit, { 0: count })}</dd>
              </div>
            ))}
          </dl>
        )}
        {impact && failure ? (
          <StatusLine tone="error">{t(errorText(failure, impact.failureText))}</StatusLine>
        ) : (
          <p className="review-confirm-note">{!isLoading && t(value?.note ?? action.note)}</p>
        )}
      </div>
      <Button size="md" disabled={isBusy} onClick={onCancel}>
        {t('취소')}
      </Button>
      <Button
        kind="primary"
        size="md"
        disabled={isLoading || !action.isOffered}
        busy={isBusy}
        busyText={action.busyLabel}
        onClick={() => onConfirm(value)}
      >
        {action.confirmLabel}
      </Button>
    </section>
  )
}

interface ConfirmationSlotProps {
  readonly isOpen: boolean
  /** Gets the focus back where the button that opened it no longer can. */
  readonly lastFocus: RefObject<HTMLElement | null>
  readonly children: ReactNode
}

/** Slides open above the footer. It takes the focus, since it disables the button that had it. */
export function ConfirmationSlot({ isOpen, lastFocus, children }: ConfirmationSlotProps) {
  const slot = useRef<HTMLDivElement>(null)
  const opener = useRef<HTMLElement>(null)

  useLayoutEffect(() => {
    const focused = document.activeElement as HTMLElement | null
    if (isOpen) {
      opener.current = focused
      slot.current?.querySelector('button')?.focus({ preventScroll: true })
    } else if (opener.current && (focused === document.body || slot.current?.contains(focused))) {
      // Where the browser took the focus from the opener at once, the page itself had it.
      const places = [opener.current, lastFocus.current].filter((place) => place !== null)
      focusFirstOf(places.filter((place) => place !== document.body))
    }
  }, [isOpen, lastFocus])

  return (
    <div ref={slot} className="ui-collapse-grid" data-open={isOpen} inert={!isOpen}>
      <div className="ui-collapse-inner">{children}</div>
    </div>
  )
}
