import { useSyncExternalStore } from 'react'
import { Spinner } from '../core/components/Spinner.tsx'
import { pageStyleScope } from '../core/dialogs/pageStyleScope.ts'
import { getRequestActivity, subscribeRequestActivity } from '../core/http/requestActivity.ts'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { useElapsedTime } from '../core/state/useElapsedTime.ts'
import './RequestProgressNotice.css'

const SHOWN_AFTER_MS = 600
const DELAYED_AFTER_MS = 3000

interface RequestProgressNoticeProps {
  /** For a page whose address chooses the language. */
  readonly t?: typeof translate
}

/** Says what the application waits for, once that takes longer than a moment. */
export function RequestProgressNotice({ t = translate }: RequestProgressNoticeProps) {
  useAppLanguage()
  const { startedAt, label, detail } = useSyncExternalStore(
    subscribeRequestActivity,
    getRequestActivity,
    getRequestActivity,
  )
  const elapsed = useElapsedTime(startedAt)
  if (elapsed < SHOWN_AFTER_MS) return null

  const isDelayed = elapsed >= DELAYED_AFTER_MS
  const title = isDelayed ? t('응답이 지연되고 있어요') : t('요청을 처리하고 있어요')
  const text = isDelayed
    ? t('응답을 기다리고 있습니다. 잠시만 기다려 주세요.')
    : t('데이터를 불러오고 있습니다.')
  return (
    <div
      role="status"
      aria-label={t('요청 진행 상태')}
      aria-live="polite"
      aria-atomic="true"
      className={`app-progress-notice ${pageStyleScope()}`}
      data-delayed={isDelayed || undefined}
    >
      <Spinner />
      <div className="app-progress-notice-text">
        <strong>{label ? t(label) : title}</strong>
        <p>{detail ? t(detail) : text}</p>
      </div>
      <span className="app-progress-notice-time" aria-hidden="true">
        {t('{0}초', { 0: Math.max(1, Math.floor(elapsed / 1000)) })}
      </span>
      <span className="app-progress-notice-bar" aria-hidden="true" />
    </div>
  )
}
