/** What an action reports in place; an empty text shows nothing. */
export interface Message {
  readonly text: string
  readonly tone: 'muted' | 'error'
  /** The link that the text asks to pass on. */
  readonly link?: string | null
}

export const NO_MESSAGE: Message = { text: '', tone: 'muted' }

export function muted(text: string): Message {
  return { text, tone: 'muted' }
}

export function failed(text: string): Message {
  return { text, tone: 'error' }
}
