import { FlaskConical, GitCompareArrows } from 'lucide-react'
import type { ReactNode } from 'react'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { accountName } from '../../core/display/accountName.ts'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { documentStatusLabel } from '../../core/display/documentLabels.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { ReceivedDocument } from '../../editors/published/receivedCategories.ts'
import { DocumentKindBadge } from '../../editors/strip/DocumentKindBadge.tsx'
import { DocumentStrip } from '../../editors/strip/DocumentStrip.tsx'
import './ReceivedStrip.css'

interface ReceivedStripProps {
  /** Gives title and version number, so that they are those of the text below. */
  readonly detail: PublishedDocumentDetail
  readonly item: ReceivedDocument
  readonly exportButtons: ReactNode
  readonly onTest: () => void
  readonly onCompare: () => void
}

export function ReceivedStrip({
  detail,
  item,
  exportButtons,
  onTest,
  onCompare,
}: ReceivedStripProps) {
  const t = useTranslator()
  const { title, documentType, method, categoryPath, versionNumber } = detail
  return (
    <>
      <DocumentStrip
        crumbs={[t('받은 문서'), item.sourceWorkspaceName, ...categoryPath, t('문서 뷰어')]}
        title={title}
        badges={
          <>
            <DocumentKindBadge documentType={documentType} method={method} />
            <Badge tone="success">{documentStatusLabel('PUBLISHED')}</Badge>
            <Badge>{t('배포 버전 v{0}', { 0: versionNumber })}</Badge>
            {item.hasUnseenUpdate && <Badge tone="warning">{t('새 배포 도착')}</Badge>}
          </>
        }
        note={t('최근 공유 {0}::time', { 0: formatSeoulDateTime(item.deliveredAt) })}
        actions={
          <>
            {documentType === 'API' && (
              <Button
                kind="ghost"
                className="share-received-action"
                icon={FlaskConical}
                onClick={onTest}
              >
                {t('테스트 콘솔')}
              </Button>
            )}
            {exportButtons}
            <Button icon={GitCompareArrows} onClick={onCompare}>
              {t('변경 비교')}
            </Button>
          </>
        }
      />
      <Origin item={item} />
    </>
  )
}

/** Scrolls away with the document: in a low window the strip alone is high enough. */
function Origin({ item }: Pick<ReceivedStripProps, 'item'>) {
  const t = useTranslator()
  const sender = [t('보낸 사람:'), item.sharedByDisplayName, accountName(item.sharedByUsername)]
  return (
    <div className="share-origin">
      <b>{t('공유 정보')}</b>
      <span className="share-origin-sender" title={sender.join(' ')}>
        {sender.join(' ')}
      </span>
      <span className="share-origin-routes">{t('공유 경로')}</span>
      {item.receivedVia.map((route) => (
        <Route key={`${route.sourceType} ${route.targetWorkspaceId}`} {...route} />
      ))}
    </div>
  )
}

function Route({
  label,
  targetType,
  targetWorkspaceName,
}: ReceivedDocument['receivedVia'][number]) {
  const t = useTranslator()
  const isDirect = targetType === 'USER'
  // A label may itself be the name of the workspace.
  const place = targetWorkspaceName !== label && targetWorkspaceName
  const route = [t(isDirect ? '직접 공유::one' : label), place].filter(Boolean).join(' · ')
  return (
    <Badge tone={isDirect ? 'accent' : 'success'} title={route} className="share-origin-route">
      <span className="ui-truncate">{route}</span>
    </Badge>
  )
}
