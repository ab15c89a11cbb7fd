/*
 * Shows what is open among the received documents: a document with its strip and actions, a
 * category with its count and exports, or a hint to choose something. Two sources meet here: the
 * tree entry knows the sender and the delivery time, and the detail that is read brings the
 * content and version. ReadingPane calls back into `surround` or `renderCategory` with what it has
 * read.
 */
import { Inbox } from 'lucide-react'
import { useMemo } from 'react'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import {
  collectCategoryDocuments,
  type ReceivedBranch,
  type ReceivedDocument,
  senderNameOf,
} from '../../editors/published/receivedCategories.ts'
import type { TreeReading } from '../../editors/published/useTreeReading.ts'
import { ReadingPane } from '../../editors/reading/ReadingPane.tsx'
import {
  type CategoryReading,
  SharedCategoryWorkspace,
} from '../../editors/reading/SharedCategoryWorkspace.tsx'
import { buildEndpointTestSeed } from '../../model/request/endpointTestSeed.ts'
import { ExportButtons } from '../ExportButtons.tsx'
import type { Exports } from '../useExports.ts'
import { ReceivedStrip } from './ReceivedStrip.tsx'

interface ReceivedReadingProps {
  readonly shown: TreeReading<ReceivedDocument>['shown']
  /**
   * The same exports serve documents and categories; the `subject` given to the buttons tells
   * which is meant.
   */
  readonly exports: Exports
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

export function ReceivedReading({ shown, exports, onOpenEndpointTest }: ReceivedReadingProps) {
  const t = useTranslator()
  const { document: item, category, reading } = shown
  const name = withinSentence(t('받은 문서::one'))

  // The version is taken from the detail and not from the tree entry. While a newer text is still
  // loading, the note thus goes on naming the version that is on screen.
  const surround = (detail: PublishedDocumentDetail) => {
    // Without a tree entry there is no sender or delivery time to show, so the strip and the test
    // action are left out.
    if (!item) return { strip: null }
    const workspaceName = item.sourceWorkspaceName
    // `documentId` is set after the spread, so the id of the source document wins over one in the
    // detail. For the document New from Moa the label reads `Moa · New 배포 버전`. Pane and strip
    // share this one handler.
    const onTest = () =>
      onOpenEndpointTest(
        buildEndpointTestSeed(
          { ...detail, documentId: detail.sourceDocumentId },
          t('{0} 배포 버전', { 0: `${workspaceName} · ${detail.title}` }),
        ),
      )
    const version = t('배포 버전 v{0}', { 0: detail.versionNumber })
    return {
      onTest,
      railNote: `${version} · ${formatSeoulDateTime(item.deliveredAt)}`,
      strip: (
        <ReceivedStrip
          detail={detail}
          item={item}
          exportButtons={
            <ExportButtons
              kind="ghost"
              className="share-received-action"
              exports={exports}
              subject={{ sourceType: 'DOCUMENT', workspaceName, detail }}
            />
          }
          onTest={onTest}
          onCompare={reading.openComparison}
        />
      ),
    }
  }

  // A category needs both halves: its branch from the tree and its settings from the read. Without
  // the branch nothing is drawn for it.
  return (
    <ReadingPane
      reading={reading}
      place="received"
      loadingText={t('{0}를 불러오는 중입니다.', { 0: name })}
      failureText={t('{0} 상세를 불러오지 못했습니다.', { 0: name })}
      placeholder={
        <EmptyState icon={Inbox} title={t('받은 문서를 선택해 주세요')}>
          {t(
            '왼쪽 목록에서 문서를 열어 최신 배포 버전을 확인하세요. 새로 도착한 문서는 공유 요청을 수락하면 볼 수 있습니다.',
          )}
        </EmptyState>
      }
      surround={surround}
      renderCategory={(read) =>
        category && <ReceivedCategory branch={category} category={read} exports={exports} />
      }
    />
  )
}

interface ReceivedCategoryProps {
  /**
   * The tree side, from which the sender and the documents are derived.
   */
  readonly branch: ReceivedBranch
  /**
   * The side that was read, passed on as it is.
   */
  readonly category: CategoryReading
  readonly exports: Exports
}

function ReceivedCategory({ branch, category, exports }: ReceivedCategoryProps) {
  const t = useTranslator()
  // The count and the export use this one array, so the number on screen matches what the export
  // gets. It is collected again only when the branch object changes.
  const documents = useMemo(() => collectCategoryDocuments(branch), [branch])
  const workspaceName = senderNameOf(branch)
  return (
    <SharedCategoryWorkspace
      category={category}
      workspaceName={workspaceName}
      documentCount={documents.length}
      documentsLabel={t('받은 문서')}
      headerActions={
        <ExportButtons
          exports={exports}
          subject={{ sourceType: 'CATEGORY', workspaceName, category: branch, documents }}
        />
      }
    />
  )
}
