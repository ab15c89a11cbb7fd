import {
  cloneElement,
  createContext,
  isValidElement,
  type ReactNode,
  use,
  useEffect,
  useRef,
  useState,
} from 'react'
import { createPortal } from 'react-dom'
import { joinClassNames } from '../components/joinClassNames.ts'
import { HiddenScreenContext } from './hiddenScreen.ts'
import { exitTimeMs, type MotionState, motionProps } from './useExitPresence.ts'
import './DialogPortal.css'

/** The motion state of the portal that a dialog is drawn in. */
export const DialogMotionContext = createContext<MotionState>('open')

/** True where a dialog takes the place of another: without an entrance, the backdrop stays dark. */
export const StandingDialogContext = createContext(false)

/** Called when a dialog opens below it; what it gives is called when that dialog is gone. */
export const OpenDialogContext = createContext<() => () => void>(() => () => {})

interface DialogPortalProps {
  /** As a rule one dialog with an `onClose`; it then fades out before that is called. */
  readonly children: ReactNode
  /** The style scope that the dialog keeps outside the tree of its screen. */
  readonly className?: string
  /** `top` lies over the dialogs of a screen. */
  readonly layer?: 'dialog' | 'top'
}

export function DialogPortal({
  children,
  className = 'app-shell',
  layer = 'dialog',
}: DialogPortalProps) {
  const isHidden = use(HiddenScreenContext)
  const [state, setState] = useState<MotionState>('open')
  const pendingClose = useRef<AbortController>(null)
  useEffect(() => () => pendingClose.current?.abort(), [])
  const noteOpen = use(OpenDialogContext)
  useEffect(() => noteOpen(), [noteOpen])

  const closeAfterMotion = (close: () => void) => {
    if (pendingClose.current) return
    const time = exitTimeMs()
    if (time === 0) {
      close()
      return
    }
    setState('closing')
    pendingClose.current = afterMotion(time, () => {
      pendingClose.current = null
      close()
      // An owner that is busy may refuse: the dialog is then there as before.
      setState('open')
    })
  }

  return createPortal(
    <div
      className={joinClassNames('app-dialog-portal', layer === 'top' && 'is-on-top', className)}
      hidden={isHidden}
      {...motionProps(state)}
    >
      <DialogMotionContext value={state}>
        {withClosing(children, closeAfterMotion)}
      </DialogMotionContext>
    </div>,
    document.body,
  )
}

function withClosing(children: ReactNode, closeAfterMotion: (close: () => void) => void) {
  if (!isValidElement<{ onClose?: unknown }>(children)) return children
  const { onClose } = children.props
  if (typeof onClose !== 'function') return children
  return cloneElement(children, { onClose: () => closeAfterMotion(() => onClose()) })
}

/** A press ends the wait: it may ask for the dialog again, which a later close would take away. */
function afterMotion(time: number, onEnd: () => void): AbortController {
  const wait = new AbortController()
  const end = () => {
    wait.abort()
    onEnd()
  }
  const timer = setTimeout(end, time)
  for (const press of PRESSES) window.addEventListener(press, end, true)
  wait.signal.addEventListener('abort', () => {
    clearTimeout(timer)
    for (const press of PRESSES) window.removeEventListener(press, end, true)
  })
  return wait
}

const PRESSES = ['pointerdown', 'keydown'] as const
