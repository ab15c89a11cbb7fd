import { useEffect, useState, useSyncExternalStore } from 'react'
import { pageStyleScope } from '../dialogs/pageStyleScope.ts'
import { getRequestActivity, subscribeRequestActivity } from '../http/requestActivity.ts'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { joinClassNames } from './joinClassNames.ts'
import { Spinner } from './Spinner.tsx'

const SHOWN_AFTER_MS = 600
const DELAYED_AFTER_MS = 3000
const TICK_MS = 200

/** Tells that requests are running once they take longer than a blink. Mounted once, at start-up. */
export function RequestProgressNotice() {
  useAppLanguage()
  const { startedAt, label, detail } = useSyncExternalStore(
    subscribeRequestActivity,
    getRequestActivity,
  )
  const elapsed = useElapsedMs(startedAt)
  if (startedAt === null || elapsed < SHOWN_AFTER_MS) return null

  const isDelayed = elapsed >= DELAYED_AFTER_MS
  return (
    <div
      role="status"
      aria-label={translate('요청 진행 상태')}
      aria-live="polite"
      aria-atomic="true"
      className={joinClassNames('app-request-notice', isDelayed && 'is-delayed', pageStyleScope())}
    >
      <Spinner />
      <div className="app-request-notice-text">
        <strong>
          {label ||
            (isDelayed ? translate('응답이 지연되고 있어요') : translate('요청을 처리하고 있어요'))}
        </strong>
        <p>
          {detail ||
            (isDelayed
              ? translate('응답을 기다리고 있습니다. 잠시만 기다려 주세요.')
              : translate('데이터를 불러오고 있습니다.'))}
        </p>
      </div>
      <span aria-hidden="true" className="app-request-notice-time">
        {translate('{0}초', { 0: Math.max(1, Math.floor(elapsed / 1000)) })}
      </span>
      <span aria-hidden="true" className="app-request-notice-bar" />
    </div>
  )
}

function useElapsedMs(startedAt: number | null): number {
  const [now, setNow] = useState(0)
  useEffect(() => {
    if (startedAt === null) return
    setNow(Date.now())
    const ticker = setInterval(() => setNow(Date.now()), TICK_MS)
    return () => clearInterval(ticker)
  }, [startedAt])
  return startedAt === null ? 0 : now - startedAt
}
