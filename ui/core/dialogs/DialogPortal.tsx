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

/** The motion state of the portal that a dialog is drawn in. */
export const DialogMotionContext = createContext<MotionState>('open')

interface DialogPortalProps {
  /** As a rule one dialog with an `onClose`; it then fades out before that is called. */
  readonly children: ReactNode
  /** The style scope that the dialog keeps outside the tree of its screen. */
  readonly className?: string
}

export function DialogPortal({ children, className = 'app-shell' }: DialogPortalProps) {
  const isHidden = use(HiddenScreenContext)
  const [state, setState] = useState<MotionState>('open')
  const pendingClose = useRef<ReturnType<typeof setTimeout>>(undefined)
  useEffect(() => () => clearTimeout(pendingClose.current), [])

  const closeAfterMotion = (close: () => void) => {
    if (pendingClose.current !== undefined) return
    const time = exitTimeMs()
    if (time === 0) {
      close()
      return
    }
    setState('closing')
    pendingClose.current = setTimeout(() => {
      pendingClose.current = undefined
      close()
      // An owner that is busy may refuse: the dialog is then there as before.
      setState('open')
    }, time)
  }

  return createPortal(
    <div
      className={joinClassNames('app-dialog-portal', className)}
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
