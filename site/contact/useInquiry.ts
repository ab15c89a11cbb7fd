import { useRef, useState } from 'react'
import type { ContactInquiryAnswer, ContactInquiryBody } from '../../contract/api/site.ts'
import { submitContactInquiry } from '../../ui/core/api/site.ts'
import { errorText } from '../../ui/core/errorText.ts'

/** Sends one inquiry at a time. The outcome's message is the server's, or empty. */
export function useInquiry(onDelivered: () => void) {
  const [isSending, setSending] = useState(false)
  const [outcome, setOutcome] = useState<ContactInquiryAnswer | null>(null)
  const isInFlight = useRef(false)

  async function send(inquiry: ContactInquiryBody) {
    if (isInFlight.current) return
    isInFlight.current = true
    setSending(true)
    setOutcome(null)
    const answer = await submitContactInquiry(inquiry).catch((failure) => ({
      delivered: false,
      message: errorText(failure, ''),
    }))
    isInFlight.current = false
    setSending(false)
    setOutcome(answer)
    if (answer.delivered) onDelivered()
  }

  return { isSending, outcome, send, forgetOutcome: () => setOutcome(null) }
}
