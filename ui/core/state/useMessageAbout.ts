import { useState } from 'react'
import { type Message, NO_MESSAGE } from '../message.ts'

/**
 * A success goes with the state that it speaks of: once `about` is another one, it would be a lie. A failure stays
 * until the next action.
 */
export function useMessageAbout(message: Message, about: unknown): Message {
  const [last, setLast] = useState({ message, about, isPast: false })
  const isPast = last.message === message && (last.isPast || last.about !== about)
  if (last.message !== message || last.isPast !== isPast) {
    setLast({ message, about: isPast ? last.about : about, isPast })
  }
  return isPast && message.tone === 'muted' ? NO_MESSAGE : message
}
