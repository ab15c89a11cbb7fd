import { desktopBridge } from '../desktop.ts'
import { randomId } from '../randomId.ts'
import { readCancelledError } from './apiError.ts'

/** A read that the desktop host knows by an id, because only the host can stop it for sure. */
export interface DesktopRead {
  readonly id: string
  /** Resolves once the host lets the read pass. */
  readonly register: () => Promise<void>
  readonly cancel: () => void
  /** Stops following the caller's signal. */
  readonly release: () => void
}

/** Nothing outside the desktop application: there the browser stops the read itself. */
export function createDesktopRead(signal?: AbortSignal): DesktopRead | null {
  const bridge = desktopBridge()
  const beginApiRead = bridge?.beginApiRead
  const cancelApiRead = bridge?.cancelApiRead
  if (!beginApiRead || !cancelApiRead) return null
  const id = randomId()
  const cancel = () => {
    cancelApiRead(id).catch(() => {})
  }
  return {
    id,
    async register() {
      await beginApiRead(id)
      if (signal?.aborted) throw readCancelledError()
      signal?.addEventListener('abort', cancel, { once: true })
    },
    cancel,
    release: () => signal?.removeEventListener('abort', cancel),
  }
}
