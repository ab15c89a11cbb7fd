import { memo, useMemo } from 'react'
import { TranslatedText } from '../../core/language/TranslatedText.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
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
} from './groupParts.tsx'
import { ShareRow, ShareTable } from './ShareTable.tsx'
import { countDistinct, groupShares } from './shareIndex.ts'

export const ShareDocumentList = memo(function ShareDocumentList({
  entries,
  openKey,
  onOpen,
  onBack,
}: GroupListProps) {
  useAppLanguage()
  const groups = useMemo(() => groupShares(entries, 'documentKey'), [entries])
  const open = groups.find(({ key }) => key === openKey)

  if (!open) {
    return (
      <ShareTable
        label={translate('문서별 공유 대상')}
        of="deliveries"
        heads={groupHeads(translate('공유 문서'), translate('공유 대상'), translate('상태'))}
      >
        {groups.map((group) => (
          <ShareRow
            key={group.key}
            name={
              <DocumentName
                share={group.first}
                fact={publishedPathLabel(group.first.categoryPath)}
              />
            }
            onPress={() => onOpen(group.key)}
          >
            <GroupCells
              group={group}
              count={translate('{0}곳', { 0: countDistinct(group.entries, 'recipientKey') })}
            />
          </ShareRow>
        ))}
      </ShareTable>
    )
  }
  const { title, documentType, method, categoryPath } = open.first
  const recipientCount = countDistinct(open.entries, 'recipientKey')
  return (
    <>
      <GroupHeader
        backLabel={translate('문서 목록')}
        onBack={onBack}
        title={
          <>
            <DocumentKindMark documentType={documentType} method={method} />
            {title}
          </>
        }
        fact={publishedPathLabel(categoryPath)}
      >
        <p>
          <TranslatedText
            text="공유 대상 {0}곳"
            elements={{ 0: <b>{recipientCount}</b> }}
            values={{ 0: recipientCount }}
          />
        </p>
      </GroupHeader>
      <ShareTable label={title} of="deliveries" heads={deliveryHeads(translate('공유받은 대상'))}>
        {open.entries.map(({ share }) => (
          <ShareRow key={share.shareId} name={<RecipientName share={share} />}>
            <DeliveryCells share={share} />
          </ShareRow>
        ))}
      </ShareTable>
    </>
  )
})
