import { ChevronDown, FileText, Folder, Pin, PinOff, X } from 'lucide-react'
import { useLayoutEffect, useRef, useState } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { Popover } from '../../core/dialogs/Popover.tsx'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { MAIN_MENU_ITEMS } from '../../core/menus/mainMenu.ts'
import type { RecentWorkKind } from '../../core/screens/recentWork.ts'
import { focusContent } from '../frame/focusRegion.ts'
import type { usePlaces } from '../places/usePlaces.ts'
import { recentWorkId } from './items.ts'
import './RecentWorkBar.css'

type Tab = ReturnType<typeof usePlaces>['tabs'][number]
type Places = Pick<
  ReturnType<typeof usePlaces>,
  'tabs' | 'shown' | 'openTab' | 'closeTab' | 'togglePin'
>

const CATEGORY_KINDS: ReadonlySet<RecentWorkKind> = new Set([
  'category',
  'published-category',
  'received-category',
])

/** More would narrow each other. */
const MOST_IN_LINE = 5

/** The targets the user last worked on, as tabs under the header. Their row is always there. */
export function RecentWorkBar({ places }: { readonly places: Places }) {
  useAppLanguage()
  const oneStop = useRovingFocus({ items: 'button', axis: 'horizontal' })
  const { tabs } = places
  if (tabs.length === 0) return <div className="app-recent-work" />
  const others = tabs.slice(MOST_IN_LINE)
  return (
    <nav className="app-recent-work" aria-label={translate('최근 작업')}>
      <span className="app-recent-work-caption">{translate('최근 작업')}</span>
      <ul {...oneStop}>
        <Tabs tabs={tabs.slice(0, MOST_IN_LINE)} places={places} />
      </ul>
      {others.length > 0 && <MoreTabs tabs={others} places={places} />}
    </nav>
  )
}

interface TabsProps {
  readonly tabs: readonly Tab[]
  readonly places: Places
}

function MoreTabs({ tabs, places }: TabsProps) {
  useAppLanguage()
  const button = useRef<HTMLButtonElement>(null)
  const list = useRef<HTMLDivElement>(null)
  const [isOpen, setOpen] = useState(false)
  const oneStop = useRovingFocus({ items: 'button' })
  // The button goes with the last of them, and would take along the focus that the list hands to it.
  useLayoutEffect(
    () => () => {
      if (list.current?.contains(document.activeElement)) focusContent()
    },
    [],
  )
  const label = translate('최근 작업 {0}개 더보기', { 0: tabs.length })
  const openTab: Places['openTab'] = (item) => {
    setOpen(false)
    return places.openTab(item)
  }
  return (
    <>
      <Button
        ref={button}
        kind="ghost"
        icon={ChevronDown}
        aria-label={label}
        aria-expanded={isOpen}
        title={translate('더보기')}
        onClick={() => setOpen(!isOpen)}
      >
        {tabs.length}
      </Button>
      {isOpen && (
        <Popover anchor={button} label={label} width={320} onClose={() => setOpen(false)}>
          <div ref={list}>
            <ul className="app-recent-more" {...oneStop}>
              <Tabs tabs={tabs} places={{ ...places, openTab }} />
            </ul>
          </div>
        </Popover>
      )}
    </>
  )
}

function Tabs({ tabs, places }: TabsProps) {
  const shownId = places.shown && recentWorkId(places.shown)
  return tabs.map((item) => (
    <RecentWorkTab key={item.id} item={item} isActive={item.id === shownId} places={places} />
  ))
}

function RecentWorkTab({
  item,
  isActive,
  places,
}: {
  readonly item: Tab
  readonly isActive: boolean
  readonly places: Places
}) {
  useAppLanguage()
  const menu = MAIN_MENU_ITEMS.find(({ id }) => id === item.menu)
  const menuLabel = menu?.label ?? item.menu
  const name = `${menuLabel} - ${item.label}`
  const detail = item.detail ? translate(item.detail) : ''
  const tooltip = [
    name,
    detail !== menuLabel && detail,
    !item.isAvailable && translate('이 작업에 더 이상 접근할 수 없습니다.'),
  ]
  const Icon = CATEGORY_KINDS.has(item.kind) ? Folder : (menu?.icon ?? FileText)
  const tab = useFocusHandedOn()
  return (
    <li
      ref={tab}
      className={joinClassNames(
        'app-recent-tab',
        isActive && 'is-active',
        !item.isAvailable && 'is-unavailable',
      )}
    >
      <button
        type="button"
        className="app-recent-tab-open"
        aria-current={isActive || undefined}
        aria-disabled={!item.isAvailable || undefined}
        title={tooltip.filter(Boolean).join(' · ')}
        onClick={() => void places.openTab(item)}
      >
        <Icon />
        <span className="app-recent-tab-name">
          <span className="app-recent-tab-place">
            <span>{menuLabel}</span>
            <span> - </span>
          </span>
          <span className="app-recent-tab-label" data-reserve={item.label}>
            {item.label}
          </span>
        </span>
        {item.pinned && <Pin role="img" aria-label={translate('고정됨')} fill="currentColor" />}
      </button>
      <IconButton
        className="app-recent-tab-pin"
        icon={item.pinned ? PinOff : Pin}
        label={
          item.pinned ? translate('{0} 고정 해제', { 0: name }) : translate('{0} 고정', { 0: name })
        }
        title={item.pinned ? translate('고정 해제') : translate('고정')}
        size="xs"
        onClick={() => places.togglePin(item)}
      />
      <IconButton
        className="app-recent-tab-close"
        icon={X}
        label={translate('{0} 최근 작업에서 닫기', { 0: name })}
        title={translate('최근 작업에서 닫기')}
        size="xs"
        onClick={() => void places.closeTab(item)}
      />
    </li>
  )
}

/** A tab that goes while it has the focus leaves it to a neighbour, the last one to the screen. */
function useFocusHandedOn() {
  const ref = useRef<HTMLLIElement>(null)
  useLayoutEffect(() => {
    const tab = ref.current
    return () => {
      if (!tab?.contains(document.activeElement)) return
      const neighbour = (tab.nextElementSibling ?? tab.previousElementSibling)?.querySelector(
        'button',
      )
      if (neighbour) neighbour.focus()
      else focusContent()
    }
  }, [])
  return ref
}
