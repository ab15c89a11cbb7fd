import type { LucideIcon } from 'lucide-react'
import type { ComponentProps } from 'react'
import { joinClassNames } from '../components/joinClassNames.ts'
import { type KeyedList, moveFocusByKey } from '../keyboard/listKeys.ts'
import './MenuList.css'

export interface MenuAction {
  readonly label: string
  /** Identifies the entry where its label does not. */
  readonly key?: string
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

const ITEMS: KeyedList = { items: '[role="menuitem"]:enabled', wraps: true, ignoresLetters: true }

/** The list of a popup menu. The arrow keys move over the enabled actions and wrap around. */
export function MenuList({ label, actions, onSelect, className, ...rest }: MenuListProps) {
  return (
    <div
      {...rest}
      role="menu"
      aria-label={label}
      tabIndex={-1}
      className={joinClassNames('app-menu', className)}
      onKeyDown={(event) => moveFocusByKey(event, ITEMS)}
    >
      {actions.map((action) => (
        <button
          key={action.key ?? action.label}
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

export function focusFirstAction(menu: HTMLElement): void {
  menu.querySelector<HTMLElement>(ITEMS.items)?.focus({ preventScroll: true })
}
