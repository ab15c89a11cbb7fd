import { type Message, muted } from '../core/message.ts'

/** The two status lines of the page that an aid works for. */
export interface PageStatus {
  /** Of the document pane. */
  readonly setSaveMessage: (message: Message) => void
  /** Of the navigation pane. */
  readonly setSidebarMessage: (message: Message) => void
}

export function reportDone(page: PageStatus, documentText: string, navigationText: string): void {
  page.setSaveMessage(muted(documentText))
  page.setSidebarMessage(muted(navigationText))
}
