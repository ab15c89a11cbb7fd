import type { LucideIcon } from 'lucide-react'
import type { ComponentProps, KeyboardEvent } from 'react'
import { joinClassNames } from '../components/joinClassNames.ts'

export interface MenuAction {
  /** Also identifies the entry. */
  readonly label: string
  readonly icon?: LucideIcon
  readonly disabled?: boolean
  /** Stands last, after a line. */
  readonly isDestructive?: boolean
  readonly onSelect: () => void
}

interface MenuListProps extends Omit<ComponentProps<'div'>, 'onSelect' | 'children'> {
  readonly label: string
  readonly actions: readonly MenuAction[]
  readonly onSelect: (action: MenuAction) => void
}

/** The list of a popup menu. The arrow keys move over the enabled actions and wrap around. */
export function MenuList({ label, actions, onSelect, className, ...rest }: MenuListProps) {
  return (
    <div
      {...rest}
      role="menu"
      aria-label={label}
      tabIndex={-1}
      className={joinClassNames('app-menu', className)}
      onKeyDown={moveFocus}
    >
      {actions.map((action) => (
        <button
          key={action.label}
          type="button"
          role="menuitem"
          tabIndex={-1}
          className={joinClassNames('app-menu-item', action.isDestructive && 'is-destructive')}
          disabled={action.disabled}
          onClick={() => onSelect(action)}
        >
          {action.icon && <action.icon />}
          <span>{action.label}</span>
        </button>
      ))}
    </div>
  )
}

export function listEnabledItems(menu: HTMLElement): readonly HTMLElement[] {
  return [...menu.querySelectorAll<HTMLElement>('[role="menuitem"]:enabled')]
}

function moveFocus(event: KeyboardEvent<HTMLElement>): void {
  const items = listEnabledItems(event.currentTarget)
  const target = targetIndex(event.key, items.indexOf(document.activeElement as HTMLElement))
  if (target === undefined || items.length === 0) return
  event.preventDefault()
  items.at(target % items.length)?.focus()
}

/** -1 stands for the last item. */
function targetIndex(key: string, current: number): number | undefined {
  switch (key) {
    case 'ArrowDown':
      return current + 1
    case 'ArrowUp':
      return Math.max(current, 0) - 1
    case 'Home':
      return 0
    case 'End':
      return -1
    default:
      return undefined
  }
}
