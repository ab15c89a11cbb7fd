import { ChevronRight } from 'lucide-react'
import { type KeyboardEvent, type ReactNode, useLayoutEffect, useRef } from 'react'
import { joinClassNames } from './joinClassNames.ts'

interface TreeProps {
  readonly label: string
  readonly className?: string
  readonly children: ReactNode
}

/**
 * A list of `TreeRow`s, however long one stop for the Tab key. The arrow keys walk over the rows, open
 * and close them.
 */
export function Tree({ label, className, children }: TreeProps) {
  const tree = useRef<HTMLDivElement>(null)
  useLayoutEffect(() => {
    if (tree.current) keepOneStop(tree.current)
  })
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's box and legend
    <div
      ref={tree}
      role="group"
      aria-label={label}
      className={joinClassNames('app-tree', className)}
      onFocus={({ currentTarget }) => keepOneStop(currentTarget)}
      onKeyDown={walk}
    >
      {children}
    </div>
  )
}

interface TreeRowProps {
  readonly title: string
  /** Pixels from the left edge of the tree. */
  readonly indent: number
  /** An icon, a method badge or a type word. */
  readonly lead?: ReactNode
  /** Only for rows that hold others. */
  readonly toggle?: {
    readonly isOpen: boolean
    /** What a press does, such as "카테고리 접기". */
    readonly label: string
    readonly onToggle: () => void
  }
  readonly count?: number
  readonly isCurrent?: boolean
  /** Lights up once, because it has just come. */
  readonly isNew?: boolean
  /** A dot: needs publishing, or not seen yet. */
  readonly hasUpdate?: boolean
  readonly tooltip?: string
  /** The accessible name, where it says more than the title. */
  readonly label?: string
  /** Buttons that appear in the place of the count. */
  readonly actions?: ReactNode
  readonly onSelect: () => void
}

export function TreeRow({
  title,
  indent,
  lead,
  toggle,
  count,
  isCurrent = false,
  isNew = false,
  hasUpdate = false,
  tooltip = title,
  label,
  actions,
  onSelect,
}: TreeRowProps) {
  return (
    <div
      className={joinClassNames(
        'app-tree-row',
        toggle && 'is-folder',
        isCurrent && 'is-current',
        isNew && 'ui-list-item-new',
      )}
      style={{ paddingInlineStart: indent }}
    >
      {toggle && (
        <button
          type="button"
          className="app-tree-toggle"
          aria-label={toggle.label}
          aria-expanded={toggle.isOpen}
          title={toggle.label}
          tabIndex={-1}
          onClick={toggle.onToggle}
        >
          <ChevronRight className="ui-disclosure-icon" data-open={toggle.isOpen} />
        </button>
      )}
      <button
        type="button"
        className="app-tree-main"
        aria-label={label}
        aria-current={isCurrent ? 'page' : undefined}
        title={tooltip}
        onClick={onSelect}
      >
        {lead}
        {hasUpdate && toggle && <span className="app-dot" />}
        <span className="app-tree-title">{title}</span>
        {hasUpdate && !toggle && <span className="app-dot" />}
      </button>
      {count !== undefined && <span className="app-tree-count">{count}</span>}
      {actions && <span className="app-tree-actions">{actions}</span>}
    </div>
  )
}

/** Tab stops at the row with the focus, else at the current one, else at the first. */
function keepOneStop(tree: HTMLElement): void {
  const rows = listRows(tree)
  const focused = document.activeElement?.closest('.app-tree-row')
  const stop =
    rows.find((row) => focused?.contains(row)) ??
    rows.find((row) => row.hasAttribute('aria-current')) ??
    rows[0]
  for (const row of rows) {
    const tabIndex = row === stop ? 0 : -1
    if (row.tabIndex !== tabIndex) row.tabIndex = tabIndex
  }
}

function walk(event: KeyboardEvent<HTMLElement>): void {
  const rows = listRows(event.currentTarget)
  const row = (event.target as HTMLElement).closest('.app-tree-row')
  const index = rows.findIndex((main) => row?.contains(main))
  if (!row || index < 0) return
  const toggle = row.querySelector<HTMLElement>('.app-tree-toggle')
  const isOpen = toggle?.getAttribute('aria-expanded') === 'true'
  switch (event.key) {
    case 'ArrowDown':
      rows[index + 1]?.focus()
      break
    case 'ArrowUp':
      rows[index - 1]?.focus()
      break
    case 'ArrowRight':
      if (toggle && !isOpen) toggle.click()
      break
    case 'ArrowLeft':
      if (toggle && isOpen) toggle.click()
      break
    default:
      return
  }
  event.preventDefault()
}

function listRows(tree: HTMLElement): readonly HTMLElement[] {
  return [...tree.querySelectorAll<HTMLElement>('.app-tree-main')]
}
