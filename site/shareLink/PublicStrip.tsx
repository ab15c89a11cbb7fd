/*
 * Renders the head of a shared document from one `detail` object, the caller's brand name and
 * ready-made action buttons. It keeps no state of its own: the texts are translated on every
 * render, and the actions are placed as they come, so whatever they do is up to the caller.
 */
import type { ReactNode } from 'react'
import type { PublishedDocumentDetail } from '../../contract/api/published.ts'
import { Badge } from '../../ui/core/components/Badge.tsx'
import { TitleText, UrlText } from '../../ui/core/components/BreakingText.tsx'
import { documentStatusLabel } from '../../ui/core/display/documentLabels.ts'
import { translate } from '../../ui/core/language/translate.ts'
import { useAppLanguage } from '../../ui/core/language/useAppLanguage.ts'
import { nothingLeft } from '../../ui/core/nothingLeft.ts'
import type { LeadTexts } from '../../ui/editors/reading/readingDocument.ts'
import { DocumentKindBadge } from '../../ui/editors/strip/DocumentKindBadge.tsx'
import { Breadcrumb } from '../../ui/editors/strip/DocumentStrip.tsx'
import './PublicStrip.css'

interface PublicStripProps {
  readonly detail: PublishedDocumentDetail
  readonly brandName: string
  readonly actions: ReactNode
}

/** The head of a document for visitors. It scrolls away with the text. */
export function PublicStrip({ detail, brandName, actions }: PublicStripProps) {
  // The returned language is not needed. The call ties this component to the language setting, so
  // that the plain translate() calls below run again when it changes.
  useAppLanguage()
  const { title, documentType, method, categoryPath, versionNumber } = detail
  // The annotation narrows `others`, for the type checker only, to the lead texts besides the
  // description. At run time it still carries title, versionNumber and the other fields of
  // `detail`, so do not treat it as an empty object.
  const { description, ...others }: LeadTexts = detail
  nothingLeft(others)
  return (
    <header className="public-share-head">
      <div>
        <Breadcrumb crumbs={[translate('공개 링크'), brandName, ...categoryPath]} />
        <div className="public-share-badges">
          <DocumentKindBadge documentType={documentType} method={method} />
          <Badge tone="success">{documentStatusLabel('PUBLISHED')}</Badge>
          <Badge>{translate('공유 버전 v{0}', { 0: versionNumber })}</Badge>
        </div>
        <h1>
          <TitleText title={title} />
        </h1>
      </div>
      <div className="docs-strip-actions">{actions}</div>
      {description.trim() && (
        <p className="public-share-description">
          <UrlText text={description} />
        </p>
      )}
    </header>
  )
}
