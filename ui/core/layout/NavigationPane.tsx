import { type LucideIcon, PanelLeftClose, PanelLeftOpen } from 'lucide-react'
import { type ReactNode, type RefObject, useId, useLayoutEffect, useRef, useState } from 'react'
import { IconButton } from '../components/IconButton.tsx'
import { joinClassNames } from '../components/joinClassNames.ts'
import { useSearchedTree } from '../components/useSearchedTree.ts'
import { useTranslator } from '../language/useAppLanguage.ts'
import {
  clampSize,
  DEFAULT_NAV_PANE_LAYOUT,
  NAV_PANE_MAX_WIDTH,
  navPaneWidthBounds,
  normalizeNavPaneLayout,
} from './navPaneLayout.ts'
import { ResizeHandle } from './ResizeHandle.tsx'
import { useLayoutPreference } from './useLayoutPreference.ts'
import './NavigationPane.css'

interface NavigationPaneProps {
  readonly title: string
  readonly icon?: LucideIcon
  readonly search?: ReactNode
  /** The text by which the body is narrowed. */
  readonly searched?: string
  /** Selectors for what is found, where the body holds no tree. */
  readonly hits?: readonly string[]
  readonly filters?: ReactNode
  readonly status?: ReactNode
  /** Its list could not be read, and `status` says so. Collapsed, the pane would look as if nothing were there. */
  readonly isListMissing?: boolean
  /** The footer. */
  readonly actions?: ReactNode
  /** Only the body, whose parts scroll by themselves, and the handle. It is never collapsed. */
  readonly bare?: boolean
  /** Panes with the same key have the same width and collapse together. */
  readonly preferenceKey?: string
  readonly 'aria-label'?: string
  readonly className?: string
  readonly children: ReactNode
}

/** The left column of a screen, which the user resizes and collapses. Its parent is a flex row. */
export function NavigationPane({
  title,
  icon: Icon,
  search,
  searched = '',
  hits,
  filters,
  status,
  isListMissing = false,
  actions,
  bare = false,
  preferenceKey = 'quorvane-document-navigation-v1',
  'aria-label': label,
  className,
  children,
}: NavigationPaneProps) {
  const t = useTranslator()
  const contentId = useId()
  const pane = useRef<HTMLElement>(null)
  const fold = useRef<HTMLButtonElement>(null)
  const content = useRef<HTMLDivElement>(null)
  const [layout, setLayout] = useLayoutPreference(
    preferenceKey,
    DEFAULT_NAV_PANE_LAYOUT,
    normalizeNavPaneLayout,
  )
  const [draggedWidth, setDraggedWidth] = useState<number | null>(null)
  const { bounds, measuredWidth } = usePaneMeasures(pane)
  const scroller = useSearchedTree(searched, hits)

  const isCollapsed = layout.collapsed && !bare && !isListMissing
  useLayoutEffect(() => {
    // Whoever has asked for the missing list again has the focus in what is folded now.
    if (isCollapsed && content.current?.contains(document.activeElement)) fold.current?.focus()
  }, [isCollapsed])
  const chosenWidth = draggedWidth ?? layout.width
  // The bounds cut only what is shown: the stored width returns when the window grows.
  const width = chosenWidth === null ? undefined : clampSize(Math.round(chosenWidth), bounds)
  const body = (
    <div ref={scroller} className="app-pane-body">
      {children}
    </div>
  )

  return (
    <aside
      ref={pane}
      aria-label={label ?? title}
      className={joinClassNames(
        'app-pane',
        bare && 'is-bare',
        isCollapsed && 'is-collapsed',
        draggedWidth !== null && 'is-resizing',
        className,
      )}
      style={isCollapsed ? undefined : { width }}
    >
      {bare ? (
        <>
          <h1 className="ui-visually-hidden">{title}</h1>
          {body}
        </>
      ) : (
        <>
          <header className="app-pane-header">
            {Icon && !isCollapsed && <Icon />}
            <h1 className={isCollapsed ? 'ui-visually-hidden' : undefined}>{title}</h1>
            <IconButton
              ref={fold}
              className="app-pane-fold"
              icon={isCollapsed ? PanelLeftOpen : PanelLeftClose}
              label={t(isCollapsed ? '{0} 탐색 펼치기' : '{0} 탐색 접기', { 0: title })}
              title={t(isCollapsed ? '탐색 펼치기' : '탐색 접기')}
              aria-expanded={!isCollapsed}
              aria-controls={contentId}
              aria-disabled={isListMissing || undefined}
              onClick={() => isListMissing || setLayout({ ...layout, collapsed: !isCollapsed })}
            />
          </header>
          {isCollapsed && (
            <span className="app-pane-upright-title" aria-hidden>
              {title}
            </span>
          )}
          <div ref={content} id={contentId} className="app-pane-content" hidden={isCollapsed}>
            {(search || filters || status) && (
              <div className="app-pane-tools">
                {search}
                {filters}
                <div role="status" className="app-pane-status">
                  {status}
                </div>
              </div>
            )}
            {body}
            {actions && <footer className="app-pane-actions">{actions}</footer>}
          </div>
        </>
      )}
      {!isCollapsed && (
        <ResizeHandle
          resizes="width"
          label={t('{0} 탐색 너비 조절', { 0: title })}
          title={t('드래그하여 너비 조절 · 더블클릭하여 초기화')}
          controls={bare ? undefined : contentId}
          value={width ?? measuredWidth}
          valueText={t('{0} 픽셀', { 0: width ?? measuredWidth })}
          bounds={bounds}
          step={20}
          onDrag={setDraggedWidth}
          onChange={(next) => setLayout({ ...layout, width: next })}
          onReset={() => setLayout({ ...layout, width: null })}
        />
      )}
    </aside>
  )
}

function usePaneMeasures(pane: RefObject<HTMLElement | null>) {
  const [bounds, setBounds] = useState({ min: 220, max: NAV_PANE_MAX_WIDTH })
  const [measuredWidth, setMeasuredWidth] = useState(260)
  useLayoutEffect(() => {
    const element = pane.current
    const container = element?.parentElement
    if (!element || !container) return
    const measure = () => {
      const containerWidth = container.getBoundingClientRect().width
      // A hidden screen has no width.
      if (containerWidth <= 0) return
      setBounds(navPaneWidthBounds(containerWidth))
      setMeasuredWidth(Math.round(element.getBoundingClientRect().width))
    }
    measure()
    const observer = new ResizeObserver(measure)
    observer.observe(element)
    observer.observe(container)
    return () => observer.disconnect()
  }, [pane])
  return { bounds, measuredWidth }
}
