import type { ReactNode } from 'react'
import { joinClassNames } from './joinClassNames.ts'
import './Avatar.css'

type AvatarProps = {
  readonly shape?: 'round' | 'square'
  /** 28 px, or 26 px inside buttons. */
  readonly size?: 'md' | 'sm'
  readonly className?: string
} & (
  | { readonly name: string }
  /** An icon in place of the letter. */
  | { readonly children: ReactNode }
)

/** The first letter of a name: round for people, square for workspaces and organisations. */
export function Avatar({ shape = 'round', size = 'md', className, ...content }: AvatarProps) {
  return (
    <span
      aria-hidden="true"
      className={joinClassNames(
        'app-avatar',
        shape === 'square' && 'app-avatar-square',
        size === 'sm' && 'app-avatar-sm',
        className,
      )}
    >
      {'name' in content ? firstLetter(content.name) : content.children}
    </span>
  )
}

function firstLetter(name: string): string {
  const [letter = ''] = name.trim()
  return letter.toUpperCase()
}
