import { memo, useMemo } from 'react'
import type { Id } from '../../../contract/api/common.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { publishedPathLabel } from '../../editors/published/publishedCategories.ts'
import {
  DeliveryCells,
  DocumentName,
  deliveryHeads,
  GroupCells,
  GroupHeader,
  type GroupListProps,
  groupHeads,
  RecipientName,
  recipientKindLabel,
} from './groupParts.tsx'
import { BreakdownPills } from './pills.tsx'
import { ShareRow, ShareTable } from './ShareTable.tsx'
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
        of="deliveries"
        heads={groupHeads(
          translate('공유받은 대상'),
          translate('공유 문서'),
          translate('수락 상태'),
        )}
      >
        {groups.map((group) => (
          <ShareRow
            key={group.key}
            name={<RecipientName share={group.first} />}
            onPress={() => onOpen(group.key)}
          >
            <GroupCells group={group} count={translate('{0}개', { 0: group.entries.length })} />
          </ShareRow>
        ))}
      </ShareTable>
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
        of="deliveries"
        heads={deliveryHeads(translate('공유받은 문서'))}
      >
        {open.entries.map(({ share }) => (
          <ShareRow
            key={share.shareId}
            name={<DocumentName share={share} fact={originOf(share)} />}
            label={translate('{0} 배포 문서 열기', { 0: share.title })}
            onPress={() => onOpenDocument(share.publishedDocumentId, share.title)}
          >
            <DeliveryCells share={share} />
          </ShareRow>
        ))}
      </ShareTable>
    </>
  )
})

function originOf({ sourceType, categoryPath }: DirectShare): string {
  const path = publishedPathLabel(categoryPath)
  return sourceType === 'CATEGORY' ? translate('{0} · 카테고리 공유', { 0: path }) : path
}
