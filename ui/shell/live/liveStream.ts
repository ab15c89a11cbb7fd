import type { LiveStreamEventName, LiveStreamEvents } from '../../../contract/api/notifications.ts'
import { addressOf } from '../../../contract/callAddress.ts'
import { API_BASE_URL } from '../../core/settings/baseUrls.ts'

const RECONNECT_MS = 3000
/** The backend gives a sign every 25 s. Who hears none has a connection that ended without a word. */
const SILENCE_MS = 60_000
/** A network that comes back is noticed sooner than the end of a silence. */
const OPENING_MS = 20_000
const IDLE_MS = 10 * 60_000
const RETURN_PAUSE_MS = 5000
const ACTIVITIES = ['pointerdown', 'keydown', 'wheel', 'touchstart'] as const

const EVENT_NAMES = [
  'notifications',
  'review-updated',
  'workspace-collaboration-updated',
  'team-workflow-updated',
  'share-management-updated',
  'published-documents-updated',
  'heartbeat',
] as const satisfies readonly LiveStreamEventName[]

export type LiveStreamEvent = {
  [Name in LiveStreamEventName]: { readonly name: Name; readonly data: LiveStreamEvents[Name] }
}[LiveStreamEventName]

interface LiveStreamOptions {
  /** A desktop window keeps its stream while hidden, since it announces what arrives. */
  readonly isKeptWhileHidden: boolean
  readonly onEvent: (event: LiveStreamEvent) => void
  /** Events arrive from now on; what happened before was told to nobody. */
  readonly onOpen: (isAfterBreak: boolean) => void
  /** No stream could be opened: the session may have ended elsewhere. */
  readonly onRefused: () => void
  /** The user looks at the window again: events may have been missed. */
  readonly onReturn: () => void
}

/** Keeps one event stream open for as long as it is of use, until the returned function ends it. */
export function runLiveStream({
  isKeptWhileHidden,
  onEvent,
  onOpen,
  onRefused,
  onReturn,
}: LiveStreamOptions): () => void {
  let source: EventSource | null = null
  let reconnectTimer: ReturnType<typeof setTimeout> | undefined
  let idleTimer: ReturnType<typeof setTimeout> | undefined
  let silenceTimer: ReturnType<typeof setTimeout> | undefined
  let hasBroken = false
  let lastReturn = Date.now()

  const close = () => {
    clearTimeout(reconnectTimer)
    clearTimeout(idleTimer)
    clearTimeout(silenceTimer)
    reconnectTimer = undefined
    source?.close()
    source = null
  }

  const open = () => {
    clearTimeout(idleTimer)
    if (!isKeptWhileHidden) idleTimer = setTimeout(close, IDLE_MS)
    if (source || reconnectTimer) return
    const stream = new EventSource(API_BASE_URL + addressOf('GET /api/notifications/stream', {}), {
      withCredentials: true,
    })
    source = stream
    let isOpened = false
    const forget = () => {
      hasBroken = true
      clearTimeout(silenceTimer)
      stream.close()
      source = null
    }
    const hear = () => {
      clearTimeout(silenceTimer)
      silenceTimer = setTimeout(
        () => {
          forget()
          open()
        },
        isOpened ? SILENCE_MS : OPENING_MS,
      )
    }
    hear()
    stream.addEventListener('open', () => {
      isOpened = true
      hear()
      onOpen(hasBroken)
      hasBroken = false
    })
    stream.addEventListener('error', () => {
      if (source !== stream) return
      forget()
      if (!isOpened) onRefused()
      reconnectTimer = setTimeout(() => {
        reconnectTimer = undefined
        open()
      }, RECONNECT_MS)
    })
    for (const name of EVENT_NAMES) {
      stream.addEventListener(name, ({ data }: MessageEvent<string>) => {
        if (source === stream) hear()
        const event = parse(name, data)
        if (event) onEvent(event)
      })
    }
  }

  const stayOrOpen = (): boolean => {
    if (document.visibilityState === 'hidden' && !isKeptWhileHidden) {
      close()
      return false
    }
    open()
    return true
  }
  const handleActivity = () => void stayOrOpen()
  const handleReturn = () => {
    if (!stayOrOpen() || document.visibilityState === 'hidden') return
    if (Date.now() - lastReturn < RETURN_PAUSE_MS) return
    lastReturn = Date.now()
    onReturn()
  }

  open()
  window.addEventListener('focus', handleReturn)
  document.addEventListener('visibilitychange', handleReturn)
  for (const name of ACTIVITIES) window.addEventListener(name, handleActivity, { passive: true })
  return () => {
    close()
    window.removeEventListener('focus', handleReturn)
    document.removeEventListener('visibilitychange', handleReturn)
    for (const name of ACTIVITIES) window.removeEventListener(name, handleActivity)
  }
}

function parse(name: LiveStreamEventName, text: string): LiveStreamEvent | null {
  try {
    return { name, data: JSON.parse(text) } as LiveStreamEvent
  } catch {
    return null
  }
}
