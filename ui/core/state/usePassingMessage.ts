import { useEffect, useState } from 'react'
import type { StatusTone } from '../components/StatusLine.tsx'
import { NO_MESSAGE } from '../message.ts'

export interface PassingMessage {
  readonly text: string
  readonly tone: StatusTone
}

/** A message that clears itself after a while. An error stays until the next message. */
export function usePassingMessage(
  durationMs = 2400,
): readonly [PassingMessage, (message: PassingMessage) => void] {
  const [message, show] = useState<PassingMessage>(NO_MESSAGE)
  const { text, tone } = message
  useEffect(() => {
    if (!text || tone === 'error') return
    const timer = setTimeout(() => show(NO_MESSAGE), durationMs)
    return () => clearTimeout(timer)
  }, [text, tone, durationMs])
  return [message, show]
}
