/*
 * Draws the main menu in fixed groups, filled with the menus that the caller passes as visible. A
 * click reports the menu's id through onNavigate, and the choice comes back as activeMenu. Only
 * the folded state is handled here: it is kept as a layout preference and mirrored in a flag on
 * the root element. The item that becomes current scrolls itself into the visible part of the bar.
 */
import { PanelLeftClose, PanelLeftOpen } from 'lucide-react'
import { useId } from 'react'
import type { AppMenuId } from '../../../contract/menus.ts'
import { Count } from '../../core/components/Count.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { translate } from '../../core/language/translate.ts'
import { translatedTexts } from '../../core/language/translatedTexts.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useLayoutPreference } from '../../core/layout/useLayoutPreference.ts'
import { useRootFlag } from '../../core/layout/useRootFlag.ts'
import type { MainMenuItem } from '../../core/menus/mainMenu.ts'
import './WorkspaceNavigation.css'

/**
 * The folded state is stored under this key, so a new name would make users lose their saved
 * choice.
 */
const FOLDED_KEY = 'quorvane-app-navigation-collapsed-v2'

const GROUP_LABELS = translatedTexts({
  overview: '개요',
  documents: '문서 작업',
  sharing: '공유 · 전달',
  administration: '관리',
})

/**
 * The order here is the order on the screen, whatever the order of visibleMenus. A menu listed in
 * no group is not drawn, even if it is visible, so a new menu needs a place here.
 */
const NAVIGATION_GROUPS: readonly {
  readonly id: keyof typeof GROUP_LABELS
  readonly menus: readonly AppMenuId[]
}[] = [
  { id: 'overview', menus: ['dashboard'] },
  { id: 'documents', menus: ['docs', 'drafts', 'review-center', 'endpoint-test'] },
  { id: 'sharing', menus: ['shared', 'share-management', 'received-shared'] },
  { id: 'administration', menus: ['ai-integration', 'git-integration', 'settings'] },
]

/** Under the icons of the folded bar. */
const SHORT_LABELS = translatedTexts({
  dashboard: '개요',
  docs: '문서',
  drafts: '변경안',
  'review-center': '검토',
  'endpoint-test': '테스트',
  shared: '배포',
  'share-management': '공유 현황',
  'received-shared': '받은 문서',
  settings: '설정',
})

interface WorkspaceNavigationProps {
  readonly activeMenu: AppMenuId
  readonly visibleMenus: readonly MainMenuItem[]
  /**
   * A menu without an entry counts as 0 and shows no badge.
   */
  readonly badgeCounts: Partial<Readonly<Record<AppMenuId, number>>>
  readonly onNavigate: (menu: AppMenuId) => void
}

export function WorkspaceNavigation({
  activeMenu,
  visibleMenus,
  badgeCounts,
  onNavigate,
}: WorkspaceNavigationProps) {
  useAppLanguage()
  // The selector takes in the fold button as well as the menu items, since both are buttons inside
  // the nav.
  const oneStop = useRovingFocus({ items: 'button' })
  const [isFolded, setFolded] = useLayoutPreference(FOLDED_KEY, false, parseFolded)
  useRootFlag('data-menu-folded', isFolded)
  const foldLabel = isFolded ? translate('메뉴 펼치기') : translate('메뉴 접기')
  return (
    <nav
      {...oneStop}
      id="workspace-navigation"
      className="app-navigation"
      aria-label={translate('워크스페이스 메뉴')}
      data-folded={isFolded || undefined}
    >
      <div className="app-navigation-head">
        <span>{translate('워크스페이스::one')}</span>
        <IconButton
          icon={isFolded ? PanelLeftOpen : PanelLeftClose}
          label={foldLabel}
          className="app-navigation-fold"
          size="xs"
          aria-expanded={!isFolded}
          aria-controls="workspace-navigation"
          onClick={() => setFolded(!isFolded)}
        />
      </div>
      {NAVIGATION_GROUPS.map(({ id, menus }) => {
        // Returning an empty array for a menu that is not visible makes flatMap drop it. If only
        // 'drafts' and 'docs' are visible, the documents group becomes docs, drafts.
        const items = menus.flatMap((menu) => visibleMenus.find((item) => item.id === menu) ?? [])
        // Without this a group with no visible menu would leave its heading behind.
        if (items.length === 0) return null
        return (
          <section key={id} className="app-navigation-group" aria-label={GROUP_LABELS[id]}>
            <h2>{GROUP_LABELS[id]}</h2>
            {items.map((item) => (
              <NavigationItem
                key={item.id}
                item={item}
                isCurrent={item.id === activeMenu}
                count={badgeCounts[item.id] ?? 0}
                onSelect={() => onNavigate(item.id)}
              />
            ))}
          </section>
        )
      })}
    </nav>
  )
}

/**
 * Renders both the full and the short label. The short one is hidden from assistive technology,
 * and the aria-label keeps the full one as the name, folded or not. The count becomes the
 * description only above 0, because its element does not exist otherwise.
 */
function NavigationItem({
  item: { id, label, description, icon: Icon },
  isCurrent,
  count,
  onSelect,
}: {
  readonly item: MainMenuItem
  readonly isCurrent: boolean
  readonly count: number
  readonly onSelect: () => void
}) {
  useAppLanguage()
  const countId = useId()
  return (
    <button
      ref={isCurrent ? scrollIntoBar : undefined}
      type="button"
      className="app-navigation-item"
      aria-label={label}
      aria-describedby={count > 0 ? countId : undefined}
      aria-current={isCurrent ? 'page' : undefined}
      title={`${label} · ${description}`}
      onClick={onSelect}
    >
      <Icon />
      <span className="app-navigation-label">{label}</span>
      <span className="app-navigation-short" aria-hidden="true">
        {shortLabel(id)}
      </span>
      {count > 0 && <Count id={countId} value={count} most={99} className="app-navigation-count" />}
    </button>
  )
}

/**
 * 'AI' and 'Git' read the same in every language and have no entry in SHORT_LABELS. Handling them
 * first leaves only ids that can be looked up there.
 */
function shortLabel(menu: AppMenuId): string {
  if (menu === 'ai-integration') return 'AI'
  return menu === 'git-integration' ? 'Git' : SHORT_LABELS[menu]
}

/**
 * Used as a ref, so React calls it with the button when the item becomes current and with null
 * when it ceases to be. It has to remain one function at module level: an inline function would be
 * new at each render, run again each time and pull back a bar that the user has scrolled.
 */
function scrollIntoBar(button: HTMLElement | null): void {
  const bar = button?.closest('nav')
  if (!button || !bar) return
  const item = button.getBoundingClientRect()
  const { top, bottom } = bar.getBoundingClientRect()
  // Moves the bar just far enough to show the item with 8 pixels to spare. With the bar's top at
  // 100 and the item's at 80, scrollTop drops by 28 and the item lands at 108. With bottoms at 600
  // and 640 it grows by 48 and the item ends at 592. An item fully in view moves nothing.
  if (item.top < top) bar.scrollTop -= top - item.top + 8
  else if (item.bottom > bottom) bar.scrollTop += item.bottom - bottom + 8
}

/**
 * Anything but a stored true, such as a missing value or the text 'true', means unfolded.
 */
function parseFolded(value: unknown): boolean {
  return value === true
}
