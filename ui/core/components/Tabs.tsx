import type { LucideIcon } from 'lucide-react'
import type { KeyboardEvent, ReactNode, Ref } from 'react'
import { type KeyedList, moveFocusByKey } from '../keyboard/listKeys.ts'
import { joinClassNames } from './joinClassNames.ts'
import './Tabs.css'
import './SegmentedControl.css'

export interface TabItem<Id extends string = string> {
  readonly id: Id
  readonly label: ReactNode
  readonly icon?: LucideIcon
  readonly tooltip?: string
  readonly disabled?: boolean
}

interface TabsProps<Id extends string> {
  /** The accessible name of the list. */
  readonly label: string
  readonly tabs: readonly TabItem<Id>[]
  readonly active: Id
  readonly onChange: (id: Id) => void
  /** Connects the tabs with their `TabPanel`, which gets the same value: one for each list on a page. */
  readonly panelId: string
  /** `sm` is for narrow panes such as the example rail. */
  readonly size?: 'sm' | 'md'
  readonly look?: keyof typeof LOOKS
  readonly className?: string
}

const LOOKS = {
  line: { list: 'app-tabs', tab: 'app-tab' },
  segments: { list: 'app-segmented', tab: 'app-segment' },
  chips: { list: 'app-chips', tab: 'app-chip' },
}

const TAB_LIST: KeyedList = {
  items: '[role="tab"]',
  axis: 'horizontal',
  wraps: true,
  ignoresLetters: true,
}

/** The sections of a page. One stop for the Tab key; the arrow keys choose. */
export function Tabs<Id extends string>({
  label,
  tabs,
  active,
  onChange,
  panelId,
  size = 'md',
  look = 'line',
  className,
}: TabsProps<Id>) {
  const chooseByKey = (event: KeyboardEvent<HTMLElement>) => {
    const reached = moveFocusByKey(event, TAB_LIST)
    if (reached?.getAttribute('aria-selected') === 'false') reached.click()
  }
  return (
    <div
      role="tablist"
      aria-label={label}
      className={joinClassNames(LOOKS[look].list, size === 'sm' && 'app-tabs-sm', className)}
      onKeyDown={chooseByKey}
    >
      {tabs.map((tab) => (
        <button
          key={tab.id}
          id={tabElementId(panelId, tab.id)}
          type="button"
          role="tab"
          className={LOOKS[look].tab}
          aria-selected={tab.id === active}
          aria-controls={tab.id === active ? panelId : undefined}
          tabIndex={tab.id === active ? 0 : -1}
          title={tab.tooltip}
          disabled={tab.disabled}
          onClick={() => onChange(tab.id)}
        >
          {tab.icon && <tab.icon />}
          {tab.label}
        </button>
      ))}
    </div>
  )
}

interface TabPanelProps {
  /** The `panelId` of the tabs. */
  readonly id: string
  readonly active: string
  /** Nothing in it takes the focus, so it does itself: the keys scroll it. */
  readonly isText?: boolean
  readonly ref?: Ref<HTMLDivElement>
  readonly className?: string
  readonly children: ReactNode
}

export function TabPanel({ id, active, isText = false, ref, className, children }: TabPanelProps) {
  return (
    <div
      ref={ref}
      role="tabpanel"
      id={id}
      aria-labelledby={tabElementId(id, active)}
      tabIndex={isText ? 0 : undefined}
      className={className}
    >
      {children}
    </div>
  )
}

function tabElementId(panelId: string, tabId: string): string {
  return `${panelId}-tab-${tabId}`
}
