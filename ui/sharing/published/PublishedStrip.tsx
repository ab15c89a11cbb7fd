/*
 * Renders the strip above a published document, with its path, title, badges, publishing time and
 * actions. It keeps no state: the workspace name comes from the screen context and the rest from
 * the props, with the actions passed through as they are.
 */
import type { ReactNode } from 'react'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { DocumentKindBadge } from '../../editors/strip/DocumentKindBadge.tsx'
import { DocumentStrip } from '../../editors/strip/DocumentStrip.tsx'

interface PublishedStripProps {
  readonly detail: PublishedDocumentDetail
  /**
   * Handed over apart from `detail`, as the page takes the mark from the document it shows in the
   * list.
   */
  readonly isUpdated: boolean
  readonly actions: ReactNode
}

export function PublishedStrip({ detail, isUpdated, actions }: PublishedStripProps) {
  const t = useTranslator()
  const { workspace } = useScreenContext()
  const { title, documentType, method, categoryPath, versionNumber, publishedAt } = detail
  return (
    <DocumentStrip
      crumbs={[t('배포 문서'), workspace.name, ...categoryPath]}
      title={title}
      badges={
        <>
          <DocumentKindBadge documentType={documentType} method={method} />
          <Badge>{t('배포 버전 v{0}', { 0: versionNumber })}</Badge>
          {isUpdated && <Badge tone="warning">{t('업데이트됨')}</Badge>}
        </>
      }
      note={t('반영 시각 {0}::published', { 0: formatSeoulDateTime(publishedAt) })}
      actions={actions}
    />
  )
}
