import { memo, useMemo } from 'react'
import { TranslatedText } from '../../core/language/TranslatedText.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { publishedPathLabel } from '../../editors/published/publishedCategories.ts'
import {
  DocumentName,
  deliveryColumns,
  GroupHeader,
  type GroupListProps,
  groupColumns,
  RecipientName,
} from './groupParts.tsx'
import { ShareTable } from './ShareTable.tsx'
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
        columns={[
          {
            key: 'document',
            title: translate('공유 문서'),
            cell: ({ first }) => (
              <DocumentName share={first} fact={publishedPathLabel(first.categoryPath)} />
            ),
          },
          ...groupColumns(
            {
              title: translate('공유 대상'),
              cell: (group) =>
                translate('{0}곳', { 0: countDistinct(group.entries, 'recipientKey') }),
            },
            translate('상태'),
          ),
        ]}
        rows={groups}
        keyOf={({ key }) => key}
        onPress={({ key }) => onOpen(key)}
      />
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
      <ShareTable
        label={title}
        columns={[
          {
            key: 'recipient',
            title: translate('공유받은 대상'),
            cell: ({ share }) => <RecipientName share={share} />,
          },
          ...deliveryColumns(),
        ]}
        rows={open.entries}
        keyOf={({ share }) => share.shareId}
      />
    </>
  )
})
