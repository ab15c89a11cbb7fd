/*
 * Renders the strip at the bottom of a category, with the ways to share and export it. The
 * presence of `onShare` decides the layout: with it, there are two sharing buttons and the exports
 * move into a menu; without it, the export buttons stand in the strip themselves. Both layouts
 * export the same `subject`.
 */
import { Globe, Send } from 'lucide-react'
import { useMemo } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../../core/screens/screenContext.ts'
import { type Branch, publishedSubtreeDocuments } from '../../../editors/published/branches.ts'
import { MoreMenu } from '../../../editors/strip/MoreMenu.tsx'
import { ExportButtons, exportActions } from '../../ExportButtons.tsx'
import type { ExportSubject } from '../../exportDocuments.ts'
import type { Exports } from '../../useExports.ts'
import { categorySubject } from './shareSubject.ts'
import type { Sharing } from './useSharing.ts'

interface CategoryActionsProps {
  readonly category: Branch
  readonly exports: Exports
  /** Only for those who may share. */
  readonly onShare?: Sharing['open']
}

export function CategoryActions({ category, exports, onShare }: CategoryActionsProps) {
  const t = useTranslator()
  const workspaceName = useScreenContext().workspace.name
  // Collected again only for another `category` object, so a render caused by a running export
  // does not walk the subtree once more.
  const documents = useMemo(() => publishedSubtreeDocuments(category), [category])
  // The open workspace is also the one that published these documents, which is the name that an
  // export subject asks for.
  const subject: ExportSubject = {
    sourceType: 'CATEGORY',
    workspaceName,
    category,
    documents,
  }
  return (
    <footer className="docs-bottom-strip">
      {onShare ? (
        <>
          <Button size="md" icon={Globe} onClick={() => onShare('link', categorySubject(category))}>
            {t('공개 링크')}
          </Button>
          <Button
            size="md"
            kind="primary"
            icon={Send}
            onClick={() => onShare('direct', categorySubject(category))}
          >
            {t('카테고리 직접 공유')}
          </Button>
          <MoreMenu busy={exports.isExporting} actions={exportActions(exports, subject)} />
        </>
      ) : (
        <ExportButtons exports={exports} subject={subject} size="md" />
      )}
    </footer>
  )
}
