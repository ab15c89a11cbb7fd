import { ExternalLink, GripHorizontal, X } from 'lucide-react'
import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { createPortal } from 'react-dom'
import { ErrorBoundary } from '../../../core/components/ErrorBoundary.tsx'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { joinClassNames } from '../../../core/components/joinClassNames.ts'
import { LatePart } from '../../../core/components/LatePart.tsx'
import { Skeleton } from '../../../core/components/Skeleton.tsx'
import { isTypingOutside } from '../../../core/keyboard/focusRegion.ts'
import { isComposing } from '../../../core/keyboard/isComposing.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { useIsScreenShown } from '../../../core/screens/screenContext.ts'
import { DeveloperToolsTitle } from './DeveloperToolsTitle.tsx'
import { openToolsWindow, type ToolTab } from './toolsWindow.ts'
import { useDialogDrag } from './useDialogDrag.ts'

const loadBody = async () => (await import('./DeveloperToolsBody.tsx')).DeveloperToolsBody

const EDITOR_HEIGHT = 'clamp(22rem, calc(100vh - 30rem), 38rem)'

/**
 * The tools where no window of their own can open. The page behind stays usable. The frame takes
 * the focus and keeps it: in an editor, the Tab key would write.
 */
export function DeveloperToolsDialog({ onClose }: { readonly onClose: () => void }) {
  const t = useTranslator()
  const isShown = useIsScreenShown()
  const dialog = useRef<HTMLDivElement>(null)
  const [tab, setTab] = useState<ToolTab>('json')
  const [isEdited, setIsEdited] = useState(false)
  const { offset, isDragging, handle } = useDialogDrag(dialog)

  useLayoutEffect(() => {
    const opener = document.activeElement
    const panel = dialog.current
    // It comes only with the host's answer, and the user may have gone on since the press.
    if (!isTypingOutside(panel)) panel?.focus()
    return () => {
      if (opener instanceof HTMLElement && panel?.contains(document.activeElement)) opener.focus()
    }
  }, [])

  function closeByEscape(event: KeyboardEvent) {
    const isTaken = event.defaultPrevented || isComposing(event)
    if (event.key === 'Escape' && !isTaken && !isEdited) onClose()
  }

  async function moveToWindow() {
    if (await openToolsWindow(tab)) onClose()
  }

  const waiting = (
    <Skeleton label={t('편집기를 불러오는 중입니다...')} isHeldBack className="app-tools-waiting" />
  )
  return createPortal(
    <div className="app-shell app-tools-layer" hidden={!isShown}>
      <div
        ref={dialog}
        role="dialog"
        aria-modal="false"
        aria-label={t('개발자 도구')}
        tabIndex={-1}
        className="app-tools-frame"
        style={{ translate: `${offset.x}px ${offset.y}px` }}
        onKeyDown={closeByEscape}
      >
        <header {...handle} className={joinClassNames('app-tools-head', isDragging && 'is-held')}>
          <GripHorizontal />
          <DeveloperToolsTitle as="h2" />
          <IconButton
            icon={ExternalLink}
            label={t('새 창으로 열기')}
            title={t('다른 화면으로 옮길 수 있게 새 창으로 열기')}
            onClick={moveToWindow}
          />
          <IconButton icon={X} label={t('도구 닫기')} onClick={onClose} />
        </header>
        <ErrorBoundary>
          <LatePart load={loadBody} waiting={waiting}>
            {(Body) => (
              <Body
                activeTab={tab}
                onTabChange={setTab}
                editorHeight={EDITOR_HEIGHT}
                onEdit={() => setIsEdited(true)}
              />
            )}
          </LatePart>
        </ErrorBoundary>
      </div>
    </div>,
    document.body,
  )
}
