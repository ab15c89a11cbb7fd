import { useEffect, useState } from 'react'
import type { EmailCodeBody } from '../../../contract/api/account.ts'
import { translate } from '../../core/language/translate.ts'

const CODE_VALIDITY_MS = 10 * 60_000

export type EmailCode = ReturnType<typeof useEmailCode>

/** A code that the backend mails, and how long it is still good for. */
export function useEmailCode(request: (record: EmailCodeBody) => Promise<void>) {
  const [isSending, setIsSending] = useState(false)
  const [message, setMessage] = useState('')
  const [expiresAt, setExpiresAt] = useState<number | null>(null)
  const remainingSeconds = useRemainingSeconds(expiresAt)
  return {
    isSending,
    /** Says what happened to the code, with the time that is left. */
    status:
      message && remainingSeconds > 0
        ? message + translate(' 남은 시간 {0}', { 0: formatCountdown(remainingSeconds) })
        : message,
    /** A failure reaches the caller. */
    send: async (username: string) => {
      setMessage('')
      setIsSending(true)
      try {
        await request({ username })
        setExpiresAt(Date.now() + CODE_VALIDITY_MS)
        setMessage(translate('인증 코드를 보냈습니다.'))
      } finally {
        setIsSending(false)
      }
    },
    /** Ends the countdown; the text stays in its place. */
    settle: (text: string) => {
      setExpiresAt(null)
      setMessage(text)
    },
  }
}

/** 75 seconds are 01:15. */
export function formatCountdown(seconds: number): string {
  const parts = [Math.floor(seconds / 60), seconds % 60]
  return parts.map((part) => String(part).padStart(2, '0')).join(':')
}

function useRemainingSeconds(expiresAt: number | null): number {
  const [now, setNow] = useState(Date.now)
  useEffect(() => {
    if (expiresAt === null) return
    setNow(Date.now())
    const timer = setInterval(() => setNow(Date.now()), 1000)
    return () => clearInterval(timer)
  }, [expiresAt])
  return expiresAt === null ? 0 : Math.max(0, Math.ceil((expiresAt - now) / 1000))
}
