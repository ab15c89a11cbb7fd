import { CircleAlert, FilePenLine, FileText, FolderOpen } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { RetryButton } from '../../core/components/RetryButton.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { DocsSidebarMode } from '../../core/screens/recentWork.ts'
import { useLists } from '../lists/WorkspaceLists.tsx'
import { addCategory } from '../operations/categories.ts'
import { beginNewDocument } from '../operations/documents.ts'
import { holdTurn, type Page } from '../page/page.ts'
import { isCategoryKind, type NavigationState, type Open, type Opened } from '../page/pageState.ts'
import { canCreateDocumentIn, type Rights } from '../page/rights.ts'
import { show, showUnasked } from '../page/show.ts'
import './WorkAreaNotice.css'

interface WorkAreaNoticeProps {
  readonly page: Page
  readonly open: Exclude<Open, Opened>
  readonly mode: DocsSidebarMode
  readonly rights: Rights
  readonly navigation: NavigationState
}

const TEXTS = {
  document: {
    loading: [
      '문서를 불러오는 중입니다.',
      '선택한 문서의 상세 데이터를 서버에서 조회하고 있습니다.',
    ],
    failed: '문서를 불러오지 못했습니다.',
  },
  category: {
    loading: [
      '카테고리 정보를 불러오는 중입니다.',
      '선택한 카테고리의 공통 설정과 안내 문서를 가져오고 있습니다.',
    ],
    failed: '카테고리 정보를 불러오지 못했습니다.',
  },
}

/** What stands in the work area while nothing is open. */
export function WorkAreaNotice(props: WorkAreaNoticeProps) {
  const { page, open } = props
  const t = useTranslator()
  if (open.kind === 'nothing') return <NoSelectionState {...props} categoryId={open.categoryId} />
  const texts = TEXTS[isCategoryKind(open.target.kind) ? 'category' : 'document']
  return open.kind === 'loading' ? (
    <Loading label={texts.loading.map((sentence) => t(sentence)).join(' ')} />
  ) : (
    <Failure
      title={t(texts.failed)}
      text={open.failure}
      onRetry={() => void showUnasked(page, open.target)}
    />
  )
}

/** In the place of an editor whose script is not there yet. */
export function EditorNotice({ hasFailed, onRetry }: { hasFailed: boolean; onRetry: () => void }) {
  const t = useTranslator()
  return hasFailed ? (
    <Failure title={t('이 화면을 표시하지 못했습니다.')} text="" onRetry={onRetry} />
  ) : (
    <Loading label={t('편집기를 불러오는 중입니다...')} />
  )
}

function NoSelectionState(props: WorkAreaNoticeProps & { readonly categoryId: Id | null }) {
  const { page, mode, rights, navigation, categoryId } = props
  const t = useTranslator()
  const { status, categories, categoriesById } = useLists()
  if (status === 'loading') return <Loading label={t('문서를 불러오는 중입니다.')} />
  if (status === 'ready' && mode === 'documents' && categories.length === 0) {
    const action = rights.canManageCategories && (
      <Button kind="primary" size="md" onClick={() => void openFirstCategory(page)}>
        {t('카테고리 만들기')}
      </Button>
    )
    return (
      <Centred>
        <EmptyState icon={FolderOpen} title={t('카테고리가 없습니다.')} action={action}>
          {t('첫 카테고리를 만들면 문서를 추가하고 이 영역에서 바로 상세를 열 수 있습니다.')}
        </EmptyState>
      </Centred>
    )
  }
  const isThere = categoryId !== null && categoriesById.has(categoryId)
  const action = isThere && canCreateDocumentIn(rights, categoryId) && (
    <Button
      kind="primary"
      size="md"
      busy={navigation.running.includes('create-document')}
      busyText={t('생성 중...')}
      onClick={() => void beginNewDocument(page, categoryId)}
    >
      {page.workspace.scope === 'TEAM' ? t('새 문서 초안 만들기') : t('문서 추가')}
    </Button>
  )
  return (
    <Centred>
      {mode === 'drafts' ? (
        <EmptyState icon={FilePenLine} title={t('선택된 수정본이 없습니다.')} action={action}>
          {t(
            '왼쪽 변경안 목록에서 문서나 카테고리 수정본을 선택하거나, API 문서/카테고리 작업공간에서 수정 시작을 눌러보세요.',
          )}
        </EmptyState>
      ) : (
        <EmptyState icon={FileText} title={t('선택된 문서가 없습니다.')} action={action}>
          {t('왼쪽 트리에서 카테고리나 문서를 선택하면 이 영역에서 작업 화면이 열립니다.')}
        </EmptyState>
      )}
    </Centred>
  )
}

async function openFirstCategory(page: Page): Promise<void> {
  const turn = holdTurn(page)
  const category = await addCategory(page, null)
  if (category && turn.isCurrent()) await show(page, { kind: 'category', id: category.id })
}

function Loading({ label }: { readonly label: string }) {
  return (
    <div className="docs-loading-area">
      <Skeleton label={label} isHeldBack className="docs-loading-bars" />
    </div>
  )
}

interface FailureProps {
  readonly title: string
  readonly text: string
  readonly onRetry: () => void
}

function Failure({ title, text, onRetry }: FailureProps) {
  const t = useTranslator()
  const isOwnText = text !== '' && t(text) !== title
  return (
    <div role="alert" className="docs-empty-area">
      <EmptyState
        tone="danger"
        icon={CircleAlert}
        title={title}
        action={<RetryButton onRetry={onRetry} />}
      >
        {t(isOwnText ? text : '잠시 후 다시 시도해주세요.')}
      </EmptyState>
    </div>
  )
}

function Centred({ children }: { readonly children: ReactNode }) {
  return <div className="docs-empty-area">{children}</div>
}
