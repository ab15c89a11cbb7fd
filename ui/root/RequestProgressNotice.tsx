import { useSyncExternalStore } from 'react'
import { Spinner } from '../core/components/Spinner.tsx'
import { pageStyleScope } from '../core/dialogs/pageStyleScope.ts'
import { getRequestActivity, subscribeRequestActivity } from '../core/http/requestActivity.ts'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { useElapsedTime } from '../core/state/useElapsedTime.ts'

const SHOWN_AFTER_MS = 600
const DELAYED_AFTER_MS = 3000

/** Says what the application waits for, once that takes longer than a moment. */
export function RequestProgressNotice() {
  useAppLanguage()
  const { startedAt, label, detail } = useSyncExternalStore(
    subscribeRequestActivity,
    getRequestActivity,
  )
  const elapsed = useElapsedTime(startedAt)
  if (elapsed < SHOWN_AFTER_MS) return null

  const isDelayed = elapsed >= DELAYED_AFTER_MS
  const title = isDelayed
    ? translate('응답이 지연되고 있어요')
    : translate('요청을 처리하고 있어요')
  const text = isDelayed
    ? translate('응답을 기다리고 있습니다. 잠시만 기다려 주세요.')
    : translate('데이터를 불러오고 있습니다.')
  return (
    <div
      role="status"
      aria-label={translate('요청 진행 상태')}
      aria-live="polite"
      aria-atomic="true"
      className={`app-progress-notice ${pageStyleScope()}`}
      data-delayed={isDelayed || undefined}
    >
      <Spinner />
      <div className="app-progress-notice-text">
        <strong>{label ? translate(label) : title}</strong>
        <p>{detail ? translate(detail) : text}</p>
      </div>
      <span className="app-progress-notice-time" aria-hidden="true">
        {translate('{0}초', { 0: Math.max(1, Math.floor(elapsed / 1000)) })}
      </span>
      <span className="app-progress-notice-bar" aria-hidden="true" />
    </div>
  )
}
