import { PackageCheck } from 'lucide-react'
import { useState } from 'react'
import type { PublishedDocument } from '../../../../contract/api/published.ts'
import { EmptyState } from '../../../core/components/EmptyState.tsx'
import { Tree } from '../../../core/components/Tree.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { NavigationPane } from '../../../core/layout/NavigationPane.tsx'
import { PublishedCategoryBranch } from '../../published/PublishedCategoryBranch.tsx'
import { PublishedDocumentRows } from '../../published/PublishedDocumentRows.tsx'
import type { PublishedTreeView } from '../../published/publishedTreeView.ts'
import { CategoryDocumentList } from '../../reading/CategoryDocumentList.tsx'
import { ReadingPane } from '../../reading/ReadingPane.tsx'
import type { ReadingSelection } from '../../reading/readingSource.ts'
import { SharedCategoryWorkspace } from '../../reading/SharedCategoryWorkspace.tsx'
import { useReadingPane } from '../../reading/useReadingPane.ts'
import { DocumentStrip } from '../../strip/DocumentStrip.tsx'
import { SAMPLE_CATEGORIES, SAMPLE_DOCUMENTS, SAMPLE_SOURCE } from '../samplePublished.ts'

const ALL_CATEGORIES = SAMPLE_CATEGORIES.flatMap((node) => [node, ...node.children])

/** A published tree beside the pane that reads what is chosen in it. */
export default function PublishedPage() {
  const t = useTranslator()
  const [selection, select] = useState<ReadingSelection>({ kind: 'nothing' })
  const [openMap, setOpenMap] = useState<PublishedTreeView['openMap']>({})
  const reading = useReadingPane(SAMPLE_SOURCE, selection, 0)
  const name = t('배포 문서')
  const documents = selection.kind === 'category' ? selection.node.documents : []

  const selectDocument = ({ id, sourceVersionId }: PublishedDocument) =>
    select({ kind: 'document', id, sourceVersionId })
  const view: PublishedTreeView = {
    openMap,
    selectedCategoryKey: selection.kind === 'category' ? selection.node.key : null,
    selectedDocumentId: selection.kind === 'document' ? selection.id : null,
    onToggle: (key) => setOpenMap({ ...openMap, [key]: !openMap[key] }),
    onSelectCategory: (key) => {
      const node = ALL_CATEGORIES.find((category) => category.key === key)
      if (node) select({ kind: 'category', node })
    },
    onSelectDocument: selectDocument,
  }

  return (
    <div style={{ display: 'flex' }}>
      <NavigationPane title={name} icon={PackageCheck}>
        <Tree label={name} shownCount={SAMPLE_DOCUMENTS.length}>
          {SAMPLE_CATEGORIES.map((item) => (
            <PublishedCategoryBranch key={item.key} item={item} view={view} />
          ))}
          <PublishedDocumentRows documents={SAMPLE_DOCUMENTS.slice(3)} depth={0} view={view} />
        </Tree>
      </NavigationPane>
      <ReadingPane
        reading={reading}
        placeholder={<EmptyState icon={PackageCheck} title={t('{0} 선택', { 0: name })} />}
        loadingText={t('{0}를 불러오는 중입니다.', { 0: name })}
        failureText={t('{0} 상세를 불러오지 못했습니다.', { 0: name })}
        place="published"
        surround={({ title }) => ({
          strip: <DocumentStrip crumbs={[name, 'Partner API']} title={title} />,
        })}
        renderCategory={(category) => (
          <SharedCategoryWorkspace
            category={category}
            workspaceName="Partner API"
            documentCount={documents.length}
            documentList={
              <CategoryDocumentList documents={documents} onSelectDocument={selectDocument} />
            }
          />
        )}
      />
    </div>
  )
}
