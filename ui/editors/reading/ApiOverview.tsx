import { CopyButton } from '../../core/components/CopyButton.tsx'
import { UrlText } from '../../core/components/UrlText.tsx'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { ReadingDocument } from './readingDocument.ts'
import type { ReadingPlace } from './readingPlaces.ts'
import { UrlBox } from './UrlBox.tsx'

interface ApiOverviewProps {
  readonly url: string
  readonly document: Pick<ReadingDocument, 'method' | 'description'>
  readonly place: ReadingPlace
}

export function ApiOverview({ url, document, place: { overview, copyLabel } }: ApiOverviewProps) {
  const t = useTranslator()
  const description = document.description.trim()
  if (overview === 'card') {
    return (
      <section className="docs-overview">
        <p>
          <MethodBadge method={document.method} size="detail" />
          Document Overview
        </p>
        <dl>
          <dt>Request URL</dt>
          <dd>
            <code>
              <UrlText url={url} />
            </code>
          </dd>
          {description && (
            <>
              <dt>{t('문서 설명')}</dt>
              <dd>{description}</dd>
            </>
          )}
        </dl>
      </section>
    )
  }
  return (
    <>
      <UrlBox label="Request URL" url={url}>
        {copyLabel && <CopyButton value={url} label={t(copyLabel)} />}
      </UrlBox>
      {overview === 'page' && description && (
        <>
          <p className="docs-reading-label">{t('문서 설명')}</p>
          <p className="docs-reading-lead">{description}</p>
        </>
      )}
    </>
  )
}
