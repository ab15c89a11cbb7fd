import { FolderUp, Inbox } from 'lucide-react'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { TreeDrag } from './useTreeDrag.ts'

interface DropAreaProps {
  readonly drag: TreeDrag
}

/** Lies over the buttons of the footer during a drag, so that nothing moves. */
export function FooterDropArea({ drag }: DropAreaProps) {
  const t = useTranslator()
  if (drag.draggedKind === null) return null
  const isDocument = drag.draggedKind === 'document'
  return (
    <div className="docs-drop-footer" data-drop-area="footer" {...drag.handlers}>
      <p className="docs-drop-card">
        {isDocument ? <Inbox /> : <FolderUp />}
        {isDocument ? t('여기에 놓으면 미분류로 이동') : t('여기에 놓으면 최상위로 이동')}
      </p>
    </div>
  )
}

/** Stands in for the uncategorised documents while there are none. */
export function UncategorizedDropArea({ drag }: DropAreaProps) {
  const t = useTranslator()
  if (drag.draggedKind !== 'document') return null
  return (
    <div data-drop-area="uncategorized">
      <h2 className="docs-tree-heading">{t('미분류 문서')}</h2>
      <p className="docs-drop-card">{t('여기에 놓으면 미분류로 이동합니다.')}</p>
    </div>
  )
}
