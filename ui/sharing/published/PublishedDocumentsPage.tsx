/*
 * Puts the page of published documents together from a navigation pane, a reading pane with the
 * actions for a category, and the sharing dialog. `usePublishedPage` supplies the list and what is
 * shown, while `useExports` and `useSharing` hold the state of the two kinds of action; this
 * component hands each to the parts that need it. What the actions report goes to the navigation
 * pane, not beside the buttons. The reading pane calls back into `surround` for a document and
 * `renderCategory` for a category.
 */
import { PackageCheck } from 'lucide-react'
import type { Id } from '../../../contract/api/common.ts'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import type { ReadingSurroundings } from '../../editors/reading/DocumentReading.tsx'
import { ReadingPane } from '../../editors/reading/ReadingPane.tsx'
import { SharedCategoryWorkspace } from '../../editors/reading/SharedCategoryWorkspace.tsx'
import { buildEndpointTestSeed } from '../../model/request/endpointTestSeed.ts'
import { useExports } from '../useExports.ts'
import { CategoryActions } from './actions/CategoryActions.tsx'
import { DocumentActions } from './actions/DocumentActions.tsx'
import { SharingDialog } from './actions/SharingDialog.tsx'
import { useSharing } from './actions/useSharing.ts'
import { PublishedNavigation } from './PublishedNavigation.tsx'
import { PublishedStrip } from './PublishedStrip.tsx'
import { usePublishedPage } from './usePublishedPage.ts'
import '../sharePage.css'
import './PublishedDocumentsPage.css'

interface PublishedDocumentsPageProps {
  /** Only a domain that is active. */
  readonly publicShareDomain: string | null
  readonly canShare: boolean
  /**
   * Gets the ids of the documents listed, not just of those with an update: a list of 1 and 2 is
   * reported as both, even if only 1 is marked.
   */
  readonly onPublishedDocumentsSeen: (publishedDocumentIds: readonly Id[]) => void
  readonly onOpenEndpointTest: (seed: EndpointTestSeed) => void
}

/** What the workspace offers to partners, and the ways to hand it to them. */
export function PublishedDocumentsPage({
  publicShareDomain,
  canShare,
  onPublishedDocumentsSeen,
  onOpenEndpointTest,
}: PublishedDocumentsPageProps) {
  const t = useTranslator()
  const { workspace } = useScreenContext()
  const page = usePublishedPage(workspace.id, onPublishedDocumentsSeen)
  const { document, category, reading } = page.shown
  const exports = useExports('published', page.source)
  const sharing = useSharing()
  // Spread into the actions of documents and categories alike, so the right to share is decided in
  // one place. Where `onShare` is undefined, `CategoryActions` offers exports only.
  const offer = { exports, onShare: canShare ? sharing.open : undefined }
  const name = withinSentence(t('배포 문서'))

  // Builds what stands around a document from the detail being read, so that the strip, the note
  // and the test seed speak of the same version. The update mark is the exception: it comes from
  // `page.shown`, and counts as false when no document is there.
  const surround = (detail: PublishedDocumentDetail): ReadingSurroundings => {
    // Renamed so that the seed can carry the id of the source document as `documentId`, beside the
    // `id` of the published one that comes with `detail`.
    const { title, versionNumber, publishedAt, sourceDocumentId: documentId } = detail
    const onTest = () =>
      onOpenEndpointTest(
        buildEndpointTestSeed({ ...detail, documentId }, t('{0} 배포 버전', { 0: title })),
      )
    const onCompare = reading.openComparison
    return {
      strip: (
        <PublishedStrip
          detail={detail}
          isUpdated={document?.hasUnseenUpdate ?? false}
          actions={<DocumentActions {...offer} {...{ detail, onCompare, onTest }} />}
        />
      ),
      railNote: `${t('배포 버전 v{0}', { 0: versionNumber })} · ${formatSeoulDateTime(publishedAt)}`,
      onTest,
    }
  }

  return (
    <div className="share-page">
      <PublishedNavigation page={page} messages={[...sharing.messages, ...exports.messages]} />
      <div className="share-published-reading">
        <ReadingPane
          reading={reading}
          place="published"
          placeholder={
            <EmptyState icon={PackageCheck} title={t('왼쪽에서 카테고리나 문서를 선택해 주세요')}>
              {t('API 문서와 같은 카테고리 트리에서 외부에 제공 중인 문서를 탐색할 수 있습니다.')}
            </EmptyState>
          }
          loadingText={t('{0}를 불러오는 중입니다.', { 0: name })}
          failureText={t('{0} 상세를 불러오지 못했습니다.', { 0: name })}
          surround={surround}
          renderCategory={(read) => (
            <SharedCategoryWorkspace
              category={read}
              workspaceName={workspace.name}
              documentCount={category?.documentCount ?? 0}
            />
          )}
        />
        {category && <CategoryActions {...offer} category={category} />}
      </div>
      <SharingDialog sharing={sharing} publicShareDomain={publicShareDomain} />
    </div>
  )
}
