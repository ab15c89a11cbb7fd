import { memo, useMemo } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { publishedPathLabel } from '../../editors/published/publishedCategories.ts'
import {
  DocumentName,
  deliveryColumns,
  GroupHeader,
  type GroupListProps,
  groupColumns,
  RecipientName,
  recipientKindLabel,
} from './groupParts.tsx'
import { BreakdownPills } from './pills.tsx'
import { ShareTable } from './ShareTable.tsx'
import { groupShares } from './shareIndex.ts'

interface ShareRecipientListProps extends GroupListProps {
  readonly onOpenDocument: (publishedDocumentId: Id, title: string) => void
}

export const ShareRecipientList = memo(function ShareRecipientList({
  entries,
  openKey,
  onOpen,
  onBack,
  onOpenDocument,
}: ShareRecipientListProps) {
  useAppLanguage()
  const groups = useMemo(() => groupShares(entries, 'recipientKey'), [entries])
  const open = groups.find(({ key }) => key === openKey)

  if (!open) {
    return (
      <ShareTable
        label={translate('받은 사람별 공유 문서')}
        columns={[
          {
            key: 'recipient',
            title: translate('공유받은 대상'),
            cell: ({ first }) => <RecipientName share={first} />,
          },
          ...groupColumns(
            {
              title: translate('공유 문서'),
              cell: (group) => translate('{0}개', { 0: group.entries.length }),
            },
            translate('수락 상태'),
          ),
        ]}
        rows={groups}
        keyOf={({ key }) => key}
        onPress={({ key }) => onOpen(key)}
      />
    )
  }
  return (
    <>
      <GroupHeader
        backLabel={translate('업체 목록')}
        onBack={onBack}
        title={open.first.targetLabel}
        fact={translate('{0} · 공유받은 문서 {1}개', {
          0: recipientKindLabel(open.first),
          1: open.entries.length,
        })}
      >
        <BreakdownPills breakdown={open.breakdown} isRoomy />
      </GroupHeader>
      <ShareTable
        label={open.first.targetLabel}
        columns={[
          {
            key: 'document',
            title: translate('공유받은 문서'),
            cell: ({ share }) => <DocumentName share={share} fact={originOf(share)} />,
          },
          ...deliveryColumns(),
        ]}
        rows={open.entries}
        keyOf={({ share }) => share.shareId}
        onPress={({ share }) => onOpenDocument(share.publishedDocumentId, share.title)}
        actionLabel={({ share }) => translate('{0} 배포 문서 열기', { 0: share.title })}
      />
    </>
  )
})

function originOf({ sourceType, categoryPath }: DirectShare): string {
  const path = publishedPathLabel(categoryPath)
  return sourceType === 'CATEGORY' ? translate('{0} · 카테고리 공유', { 0: path }) : path
}
