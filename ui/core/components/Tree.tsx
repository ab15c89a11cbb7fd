import { ChevronRight, GripVertical } from 'lucide-react'
import {
  type CSSProperties,
  type KeyboardEvent,
  type ReactElement,
  type ReactNode,
  useCallback,
  useRef,
  useState,
} from 'react'
import { isListKey, type KeyedList } from '../keyboard/listKeys.ts'
import { useRovingFocus } from '../keyboard/useRovingFocus.ts'
import { AnimatedCollapse } from './AnimatedCollapse.tsx'
import { TitleText } from './BreakingText.tsx'
import { Count } from './Count.tsx'
import { Dot } from './Dot.tsx'
import { joinClassNames } from './joinClassNames.ts'
import { useSteadyRow } from './useSteadyRow.ts'
import './Tree.css'

interface TreeProps {
  readonly label: string
  /** How many documents it shows. Many have one line each, which spares the browser those out of sight. */
  readonly shownCount: number
  readonly className?: string
  readonly children: ReactNode
}

const MOST_WITH_WHOLE_TITLES = 300

const ROWS: KeyedList = {
  items: '.app-tree-main',
  textOf: (row) => row.querySelector('.app-tree-title')?.textContent ?? '',
}

/**
 * A list of `TreeRow`s, however long one stop for the Tab key. The arrow keys walk over the rows and
 * their levels, open and close them; Home, End and letters jump.
 */
export function Tree({ label, shownCount, className, children }: TreeProps) {
  const rows = useRovingFocus(ROWS)
  const isLong = shownCount > MOST_WITH_WHOLE_TITLES
  const tree = useRef<HTMLElement>(null)
  const ref = useCallback(
    (element: HTMLElement | null) => {
      tree.current = element
      return rows.ref(element)
    },
    [rows.ref],
  )
  useSteadyRow(tree, isLong)
  return (
    // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's box and legend
    <div
      ref={ref}
      role="group"
      aria-label={label}
      className={joinClassNames('app-tree', isLong && 'app-tree-long', className)}
      onKeyDown={(event) => {
        walkLevels(event)
        rows.onKeyDown(event)
      }}
    >
      {children}
    </div>
  )
}

interface TreeBranchProps {
  /** The `TreeRow` that opens and closes the branch. */
  readonly row: ReactNode
  /** Where the line beside its rows stands: under the toggle, from the left edge of the tree. */
  readonly guideLeft: number | string
  readonly guideWidth?: string
  readonly open: boolean
  readonly instant?: boolean
  readonly className?: string
  readonly children: ReactNode
}

/** A row with all that it holds. */
export function TreeBranch({
  row,
  guideLeft,
  guideWidth,
  open,
  instant,
  className,
  children,
}: TreeBranchProps) {
  const left = typeof guideLeft === 'number' ? `${guideLeft}px` : guideLeft
  const guide = { '--tree-guide-left': left, '--tree-guide-width': guideWidth } as CSSProperties
  return (
    <div className={className} style={guide}>
      {row}
      <AnimatedCollapse open={open} instant={instant} className="docs-tree-collapse">
        {children}
      </AnimatedCollapse>
    </div>
  )
}

interface TreeRowLook {
  readonly title: string
  /** A small line over the title. */
  readonly facts?: ReactNode
  /** A small line under it. */
  readonly subtitle?: ReactNode
  /** How many folders hold the row. */
  readonly depth: number
  /** From the left edge of the tree: pixels, or a CSS length. */
  readonly indent: number | string
  /** An icon, a method badge or a type word. */
  readonly lead?: ReactNode
  /** A small word at the end of the row. */
  readonly state?: ReactNode
  /** Stands in the place of the title while the row is renamed. */
  readonly field?: ReactElement | false
  readonly count?: number
  readonly unreadCount?: number
  readonly isCurrent?: boolean
  /** Lights up once, because it has just come. */
  readonly isNew?: boolean
  /** A dot: needs publishing, or not seen yet. */
  readonly hasUpdate?: boolean
  readonly tooltip?: string
  /** The accessible name, where it says more than the title. */
  readonly label?: string
  /** Buttons over the end of the row. They are made when pointer or focus first reach it. */
  readonly actions?: ReactNode
  /** A button to hold the row by, in the room of its indent. It is made as late as those. */
  readonly grip?: ReactNode
  /** Names the row to the drag handlers around the tree, as `data-drag-key`. */
  readonly dragKey?: string
  readonly isDraggable?: boolean
  /** Shown, but nothing can be done with it yet. */
  readonly isPending?: boolean
  /** The mouse button goes down on the row: `onSelect` may follow. A finger may only be scrolling. */
  readonly onPress?: () => void
  readonly onDoubleClick?: () => void
}

type TreeRowProps = TreeRowLook &
  (
    | { readonly toggle?: undefined; readonly onSelect: () => void }
    /** A row that holds others. Without `onSelect` it shows nothing itself: a press opens or closes it. */
    | { readonly toggle: TreeRowToggle; readonly onSelect?: () => void }
  )

interface TreeRowToggle {
  readonly isOpen: boolean
  /** Holds nothing yet: a dot stands in the chevron's place. */
  readonly isEmpty?: boolean
  /** What a press does, such as "카테고리 접기". */
  readonly label: string
  readonly onToggle: () => void
}

export function TreeRow({
  title,
  facts,
  subtitle,
  depth,
  indent,
  lead,
  toggle,
  state,
  field,
  count,
  unreadCount = 0,
  isCurrent = false,
  isNew = false,
  hasUpdate = false,
  tooltip = title,
  label,
  actions,
  grip,
  dragKey,
  isDraggable = false,
  isPending = false,
  onPress,
  onSelect,
  onDoubleClick,
}: TreeRowProps) {
  const main = useRef<HTMLButtonElement>(null)
  const hasTwoLines = Boolean(facts || subtitle)
  const name = (
    <span className="app-tree-title">
      {toggle ? <TitleText title={title} longWord={12} /> : title}
    </span>
  )
  const [wasReached, setReached] = useState(false)
  // Also while they are `false`: the press on a row may be what brings its actions.
  const reach = (actions ?? grip) !== undefined && !wasReached ? () => setReached(true) : undefined
  return (
    // biome-ignore lint/a11y/noStaticElementInteractions: it only notices; its buttons act
    <div
      className={joinClassNames(
        'app-tree-row',
        toggle && 'is-folder',
        hasTwoLines && 'is-two-line',
        isCurrent && 'is-current',
        isNew && 'ui-list-item-new',
      )}
      style={{ paddingInlineStart: indent }}
      data-drag-key={dragKey}
      draggable={(isDraggable && !field) || undefined}
      inert={isPending}
      onPointerEnter={reach}
      onFocus={reach}
    >
      {toggle && (
        <button
          type="button"
          className="app-tree-toggle"
          aria-label={toggle.label}
          aria-expanded={toggle.isEmpty ? undefined : toggle.isOpen}
          title={toggle.label}
          tabIndex={-1}
          onClick={() => {
            // The keys go on from this row, also when the focus was on one that now folds away.
            main.current?.focus()
            toggle.onToggle()
          }}
        >
          {toggle.isEmpty ? (
            <span className="app-tree-empty-dot" />
          ) : (
            <ChevronRight className="ui-disclosure-icon" data-open={toggle.isOpen} />
          )}
        </button>
      )}
      {field ? (
        <span className="app-tree-field">
          {lead}
          {field}
        </span>
      ) : (
        <>
          {grip && wasReached && <span className="app-tree-handle">{grip}</span>}
          <button
            ref={main}
            type="button"
            className="app-tree-main"
            data-depth={depth}
            aria-label={label}
            aria-current={isCurrent ? 'page' : undefined}
            aria-expanded={onSelect ? undefined : toggle?.isOpen}
            title={tooltip}
            disabled={isPending}
            onPointerDown={
              onPress &&
              (({ pointerType, button }) => pointerType === 'mouse' && button === 0 && onPress())
            }
            // Who opens folders with a double click finds this one open.
            onClick={
              onSelect ?? (({ detail }) => (detail < 2 || !toggle?.isOpen) && toggle?.onToggle())
            }
            onDoubleClick={onDoubleClick}
          >
            {toggle && isDraggable && wasReached && <GripVertical className="app-tree-grip" />}
            {lead}
            {hasUpdate && <Dot className="app-tree-dot" />}
            {hasTwoLines ? (
              <span className="app-tree-lines">
                {facts && <span className="app-tree-facts">{facts}</span>}
                {name}
                {subtitle && <small className="ui-truncate">{subtitle}</small>}
              </span>
            ) : (
              name
            )}
            {state && <span className="app-tree-state">{state}</span>}
          </button>
          {count !== undefined && <span className="app-tree-count">{count}</span>}
          {unreadCount > 0 && <Count value={unreadCount} unread className="app-tree-unread" />}
          {actions && wasReached && <span className="app-tree-actions">{actions}</span>}
        </>
      )}
    </div>
  )
}

/** → opens a folder, then enters it; ← closes it, then goes to the one that holds it. */
function walkLevels(event: KeyboardEvent<HTMLElement>): void {
  if ((event.key !== 'ArrowRight' && event.key !== 'ArrowLeft') || !isListKey(event)) return
  const row = (event.target as Element).closest('.app-tree-row')
  const own = row?.querySelector<HTMLElement>(ROWS.items)
  if (!row || !own) return
  event.preventDefault()

  const isInward = event.key === 'ArrowRight'
  const toggle = row.querySelector<HTMLElement>('.app-tree-toggle')
  if (toggle?.getAttribute('aria-expanded') === String(!isInward)) {
    toggle.click()
    return
  }
  const rows = [...event.currentTarget.querySelectorAll<HTMLElement>(ROWS.items)]
  const index = rows.indexOf(own)
  const target = isInward
    ? rows.slice(index + 1, index + 2).find((next) => depthOf(next) > depthOf(own))
    : rows.slice(0, index).findLast((earlier) => depthOf(earlier) < depthOf(own))
  target?.focus()
}

function depthOf(row: HTMLElement): number {
  return Number(row.dataset.depth)
}
