import type { HttpMethod } from '../../../contract/api/rows.ts'
import { UrlText } from '../../core/components/BreakingText.tsx'
import { CopyButton } from '../../core/components/CopyButton.tsx'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { ReadingPlace } from './readingPlaces.ts'
import { UrlBox } from './UrlBox.tsx'

interface ApiOverviewProps {
  readonly url: string
  readonly method: HttpMethod | null
  readonly description: string
  readonly place: ReadingPlace
}

export function ApiOverview({
  url,
  method,
  description,
  place: { overview, copyLabel },
}: ApiOverviewProps) {
  const t = useTranslator()
  if (overview === 'card') {
    return (
      <section className="docs-overview">
        <p>
          <MethodBadge method={method} size="detail" />
          Document Overview
        </p>
        <dl>
          <dt>Request URL</dt>
          <dd>
            <code>
              <UrlText text={url} />
            </code>
          </dd>
          {description && (
            <>
              <dt>{t('문서 설명')}</dt>
              <dd>
                <UrlText text={description} />
              </dd>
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
          <p className="docs-reading-lead">
            <UrlText text={description} />
          </p>
        </>
      )}
    </>
  )
}
