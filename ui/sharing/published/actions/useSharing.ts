import { type RefObject, useRef, useState } from 'react'
import { type Message, NO_MESSAGE } from '../../../core/message.ts'
import type { Recipient } from './directShare.ts'
import type { ShareSubject } from './shareSubject.ts'

export type ShareWay = 'direct' | 'link'

interface Opening {
  /** One that follows a dialog which is still fading out must not close with it. */
  readonly key: number
  readonly way: ShareWay
  readonly subject: ShareSubject
}

export interface Sharing {
  readonly dialog: Opening | null
  readonly open: (way: ShareWay, subject: ShareSubject) => void
  readonly close: () => void
  /** One line for each way, which outlives its dialog. */
  readonly messages: readonly Message[]
  readonly report: (way: ShareWay, message: Message) => void
  readonly lastRecipient: RefObject<Recipient>
}

const unlessFailed = (line: Message) => (line.tone === 'error' ? NO_MESSAGE : line)

/** What the page keeps of its two dialogs. */
export function useSharing(): Sharing {
  const [dialog, setDialog] = useState<Opening | null>(null)
  const [lines, setLines] = useState({ direct: NO_MESSAGE, link: NO_MESSAGE })
  const lastRecipient = useRef<Recipient>({ type: 'USER', text: '' })
  return {
    dialog,
    open: (way, subject) => setDialog((last) => ({ key: (last?.key ?? 0) + 1, way, subject })),
    // What failed there is over; what was done is still true.
    close: () => {
      setDialog(null)
      setLines(({ direct, link }) => ({ direct: unlessFailed(direct), link: unlessFailed(link) }))
    },
    messages: [lines.direct, lines.link],
    report: (way, message) => setLines((lines) => ({ ...lines, [way]: message })),
    lastRecipient,
  }
}
