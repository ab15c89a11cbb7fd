import type { CategoryDetail, CategoryVersion } from '../../../contract/api/categories.ts'
import {
  getCategoryImpactSummary,
  getCategoryVersion,
  listCategoryVersions,
  restoreCategoryVersion,
} from '../../core/api/categories.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { CATEGORY_IMPACT_FIGURES } from '../dialogs/CategoryImpact.tsx'
import { useLists } from '../lists/WorkspaceLists.tsx'
import type { Page } from '../page/page.ts'
import type { Rights } from '../page/rights.ts'
import { CategoryVersionDiff } from './CategoryVersionDiff.tsx'
import { useVersions } from './useVersions.ts'
import { VersionDialog, type VersionDialogTexts } from './VersionDialog.tsx'
import { type Impact, restoreAction, type VersionAction } from './versionActions.ts'

const TEXTS: VersionDialogTexts = {
  label: '카테고리 변경 비교',
  eyebrow: '카테고리 버전 보기',
  description: '이전 버전과 이름·공통 설정·안내문을 비교하고 복원할 수 있습니다.',
  close: '카테고리 버전 관리 닫기',
  list: '카테고리 버전 목록',
  noVersions: '아직 저장된 카테고리 버전이 없습니다.',
  listFailure: '카테고리 버전 목록을 불러오지 못했습니다.',
  detailFailure: '카테고리 버전 상세를 불러오지 못했습니다.',
  base: '카테고리 비교 기준 버전',
  notes: [
    '선택 버전으로 복원하면 현재 카테고리 상태 위에 새 최신 버전이 생성됩니다.',
    '복원 후 하위 문서와 공유된 배포본에도 최신 카테고리 값이 다시 반영됩니다.',
  ],
}

interface CategoryVersionDialogProps {
  readonly page: Page
  readonly category: CategoryDetail
  readonly rights: Rights
  readonly onClose: () => void
}

export function CategoryVersionDialog({
  page,
  category,
  rights,
  onClose,
}: CategoryVersionDialogProps) {
  const t = useTranslator()
  const { categories } = useLists()
  const ids = [page.workspace.id, category.id] as const
  const versions = useVersions({
    list: () => listCategoryVersions(...ids),
    read: (id, signal) => getCategoryVersion(...ids, id, { signal }),
  })

  const readImpact = async (): Promise<Impact> => {
    const summary = await getCategoryImpactSummary(...ids)
    return {
      figures: CATEGORY_IMPACT_FIGURES.map(([label, unit, countOf]) => ({
        label,
        unit,
        count: countOf(summary),
      })),
    }
  }
  const restoring: VersionAction = {
    ...restoreAction({
      page,
      versions,
      canRestore: rights.canRestoreVersions,
      call: (id, expected) => restoreCategoryVersion(...ids, id, expected),
    }),
    kicker: t('복원 영향도'),
    question: (number) => t('v{0} 버전으로 복원하기 전에 영향 범위를 확인합니다.', { 0: number }),
    note: t(
      '복원하면 현재 상태는 이전 기록으로 남고, 선택한 버전 내용이 새 최신 버전으로 저장됩니다.',
    ),
    impact: {
      read: readImpact,
      failureText: t('영향 범위를 불러오지 못했습니다. 그래도 복원은 계속 진행할 수 있습니다.'),
    },
    failureText: t('카테고리 버전을 복원하지 못했습니다.'),
  }
  const toItem = ({ id, versionNumber, name, createdAt }: CategoryVersion) => ({
    id,
    versionNumber,
    name,
    time: createdAt,
    badges: id === versions.latest?.id && <Badge tone="accent">{t('최신')}</Badge>,
  })

  return (
    <VersionDialog
      {...{ versions, toItem, onClose }}
      title={category.name}
      listWidth="18rem"
      texts={TEXTS}
      barNote={formatSeoulDateTime(versions.selected?.createdAt)}
      renderDiff={(current, previous) => (
        <CategoryVersionDiff {...{ current, previous, categories }} />
      )}
      actions={[restoring]}
    />
  )
}
