import { useState } from 'react'
import type { Category } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentVersionDetail } from '../../../contract/api/documents.ts'
import type { VersionComparison } from '../../../contract/api/published.ts'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { DocumentVersionDiff } from './DocumentVersionDiff.tsx'
import {
  documentVersionItem,
  VersionFrame,
  VersionList,
  VersionNote,
  versionsBelow,
} from './VersionFrame.tsx'

export interface PublishedVersions extends VersionComparison {
  /** Of the workspace, for its members: to partners a moved document is the same. */
  readonly categories?: readonly Category[]
}

interface VersionHistoryModalProps {
  readonly comparison: PublishedVersions | null
  readonly isLoading: boolean
  /** Empty for none. */
  readonly error: string
  readonly onRetry?: () => void
  readonly onClose: () => void
}

/** The published versions of a shared document, each against the one before it. Changes nothing. */
export function VersionHistoryModal({
  comparison,
  isLoading,
  error,
  onRetry,
  onClose,
}: VersionHistoryModalProps) {
  const t = useTranslator()
  const currentId = comparison?.currentVersionId
  const [choice, setChoice] = useState<{ id?: Id; currentId?: Id }>({})
  const selectedId = choice.currentId === currentId ? choice.id : currentId

  const versions = comparison && !isLoading ? listVersions(comparison) : []
  const shown = versions.find(({ id }) => id === selectedId) ?? versions[0]
  const [base] = versionsBelow(versions, shown)
  const olderNote = comparison?.hasOlderVersions && t('더 오래된 버전은 표시하지 않습니다.')

  const drawComparison = () => {
    if (isLoading) return <Skeleton label={t('버전 스냅샷을 불러오는 중입니다.')} />
    if (error) return <ErrorPanel message={t(error)} onReload={onRetry} />
    if (!shown) return <VersionNote>{t('버전 비교 정보를 불러오지 못했습니다.')}</VersionNote>
    return (
      <DocumentVersionDiff
        current={shown}
        previous={base}
        categories={comparison?.categories}
        contextLabel={
          base ? t('v{0} 대비 변경', { 0: base.versionNumber }) : (olderNote ?? t('첫 배포 버전'))
        }
        showTitle={false}
      />
    )
  }

  return (
    <VersionFrame
      eyebrow={t('버전 보기')}
      title={shown?.title ?? t('문서 버전')}
      description={t('공개된 버전 이력을 확인하고 이전 버전과 변경 내용을 비교합니다.')}
      closeLabel={t('버전 보기 닫기')}
      onClose={onClose}
      comparisonKey={String(shown?.id)}
      list={
        <VersionList
          title={t('공식 버전 목록')}
          items={versions.map((version) =>
            documentVersionItem(version, version.publishedAt ?? version.createdAt),
          )}
          isLoading={isLoading}
          emptyText={t('표시할 버전이 없습니다.')}
          note={isLoading ? undefined : olderNote}
          selectedId={shown?.id}
          onSelect={(id) => setChoice({ id, currentId })}
        />
      }
    >
      {drawComparison()}
    </VersionFrame>
  )
}

/** Each once, the newest first. */
function listVersions(comparison: VersionComparison): DocumentVersionDetail[] {
  const { versions, currentVersion, previousVersion } = comparison
  const known = versions.length > 0 ? versions : [currentVersion, previousVersion]
  const byId = new Map(known.flatMap((version) => (version ? [[version.id, version]] : [])))
  return [...byId.values()].sort((a, b) => b.versionNumber - a.versionNumber)
}
