import type { ComponentProps } from 'react'
import { joinClassNames } from '../components/joinClassNames.ts'
import { Skeleton } from '../components/Skeleton.tsx'
import './EditorWaiting.css'

interface EditorWaitingProps extends ComponentProps<'div'> {
  readonly label: string
}

/** Holds the place of an editor until it is loaded. */
export function EditorWaiting({ label, className, ...rest }: EditorWaitingProps) {
  return (
    <div {...rest} className={joinClassNames('app-code-editor-loading', className)}>
      <Skeleton label={label} isHeldBack />
    </div>
  )
}
