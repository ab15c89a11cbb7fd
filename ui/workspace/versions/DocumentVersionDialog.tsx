import type { Id } from '../../../contract/api/common.ts'
import type {
  DocumentDetail,
  DocumentImpactSummary,
  DocumentVersion,
  DocumentVersionDetail,
} from '../../../contract/api/documents.ts'
import {
  getDocumentImpactSummary,
  getDocumentVersion,
  listDocumentVersions,
  publishDocumentVersion,
  restoreDocumentVersion,
} from '../../core/api/documents.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { muted } from '../../core/message.ts'
import { DocumentVersionDiff } from '../../editors/comparison/DocumentVersionDiff.tsx'
import { documentVersionItem } from '../../editors/comparison/VersionFrame.tsx'
import { useLists } from '../lists/WorkspaceLists.tsx'
import { notePublished } from '../operations/publishing.ts'
import type { Page } from '../page/page.ts'
import type { Rights } from '../page/rights.ts'
import { useVersions, type Versions } from './useVersions.ts'
import { VersionDialog, type VersionDialogTexts } from './VersionDialog.tsx'
import { type Impact, restoreAction, type VersionAction } from './versionActions.ts'

const TEXTS: VersionDialogTexts = {
  label: '문서 변경 비교',
  eyebrow: '버전 보기',
  description: '공식 버전 이력을 확인하고 복원 또는 배포를 진행합니다.',
  close: '버전 관리 닫기',
  list: '공식 버전 목록',
  noVersions: '아직 저장된 버전이 없습니다.',
  listFailure: '버전 목록을 불러오지 못했습니다.',
  detailFailure: '버전 상세를 불러오지 못했습니다.',
  base: '문서 비교 기준 버전',
  notes: [
    '선택 버전으로 복원하면 현재 상태 위에 새 최신 버전이 생성됩니다.',
    '배포하면 이 버전의 내용이 공유함에 고정됩니다. 카테고리의 이름·기본 URL·공통 헤더·안내문은 항상 최신 값으로 보입니다.',
  ],
}

interface DocumentVersionDialogProps {
  readonly page: Page
  readonly document: DocumentDetail
  /** As it is typed, where that is not saved yet. */
  readonly title: string
  /** The version to begin with; else the newest. */
  readonly versionId: Id | null
  readonly rights: Rights
  readonly onClose: () => void
}

type DocumentVersions = Versions<DocumentVersion, DocumentVersionDetail>

export function DocumentVersionDialog(props: DocumentVersionDialogProps) {
  useAppLanguage()
  const { document, title, versionId, onClose } = props
  const { categories } = useLists()
  const versions: DocumentVersions = useVersions(
    {
      list: () => listDocumentVersions(document.id),
      read: (id, signal) => getDocumentVersion(document.id, id, { signal }),
    },
    versionId,
  )
  return (
    <VersionDialog
      {...{ versions, title, onClose }}
      texts={TEXTS}
      toItem={(version) => documentVersionItem(version, version.createdAt)}
      renderDiff={(current, previous) => (
        <DocumentVersionDiff
          {...{ current, previous, categories }}
          contextLabel={
            previous
              ? translate('v{0} 대비 변경', { 0: previous.versionNumber })
              : translate('첫 저장 버전')
          }
          // What it was called comes back when it is restored.
          showTitle={current.title !== title}
        />
      )}
      actions={[restoring(props, versions), publishing(props, versions)]}
    />
  )
}

function restoring(
  { page, document, rights }: DocumentVersionDialogProps,
  versions: DocumentVersions,
): VersionAction {
  return {
    ...restoreAction({
      page,
      versions,
      canRestore: rights.canRestoreVersions,
      call: (id, expected) => restoreDocumentVersion(document.id, id, expected),
    }),
    kicker: translate('복원 안내'),
    question: (number) => translate('v{0} 버전을 현재 문서 상태로 되돌립니다.', { 0: number }),
    note: translate(
      '복원하면 현재 상태는 이전 기록으로 남고, 선택한 버전 내용이 새 최신 버전으로 저장됩니다. 공유함 반영은 그대로 유지되며, 외부 제공 내용은 바뀌지 않습니다.',
    ),
    failureText: translate('문서를 버전으로 복원하지 못했습니다.'),
  }
}

function publishing(
  { page, document, rights }: DocumentVersionDialogProps,
  { list, selected }: DocumentVersions,
): VersionAction {
  return {
    name: 'publish',
    label: selected?.published ? translate('현재 배포 버전') : translate('배포 버전 지정'),
    confirmLabel: translate('이 버전으로 배포'),
    busyLabel: translate('배포 중...'),
    isOffered: rights.canPublishDocument && !selected?.published,
    obstacle: rights.canPublishDocument ? undefined : translate('문서를 배포할 권한이 없습니다.'),
    kicker: translate('배포 영향도'),
    question: (number) => translate('v{0} 버전 배포 전에 영향 범위를 확인합니다.', { 0: number }),
    note: translate(
      '이 문서의 첫 공유함 반영본이 생성됩니다. 기존 공유와 공개 링크에는 포함되지 않습니다.',
    ),
    impact: {
      read: () => getDocumentImpactSummary(document.id).then(toImpact),
      failureText: translate(
        '영향 범위를 불러오지 못했습니다. 그래도 배포는 계속 진행할 수 있습니다.',
      ),
    },
    async run({ id, versionNumber }, shown) {
      const expectedPublishedVersionNumber = shown?.publishedVersionNumber
      await publishDocumentVersion(document.id, id, { expectedPublishedVersionNumber })
      // It is published, whatever becomes of the readings that follow.
      list.change((all) => all.map((version) => ({ ...version, published: version.id === id })))
      list.reload()
      notePublished(page, document.id, versionNumber)
      return muted(translate('v{0} 버전을 공유함에 배포했습니다.', { 0: versionNumber }))
    },
    failureText: translate('배포 버전을 지정하지 못했습니다.'),
  }
}

function toImpact(summary: DocumentImpactSummary): Impact {
  const published = summary.publishedVersionNumber
  return {
    publishedVersionNumber: published ?? 0,
    figures: [
      { label: '공유함 현재 버전', unit: published ? 'v{0}' : '없음', count: published ?? 0 },
      { label: '직접 공유', unit: '{0}건', count: summary.directShareCount },
      { label: '공개 링크::many', unit: '{0}건', count: summary.publicLinkCount },
    ],
    note: published
      ? translate('현재 공유함의 v{0} 버전이 이 버전으로 교체됩니다.', { 0: published })
      : undefined,
  }
}
