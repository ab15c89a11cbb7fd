import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { UrlBox } from './UrlBox.tsx'

interface ApiOverviewProps {
  readonly url: string
  readonly description: string
}

export function ApiOverview({ url, description }: ApiOverviewProps) {
  useAppLanguage()
  return (
    <>
      <UrlBox label="Request URL" url={url} />
      {description.trim() && (
        <>
          <p className="docs-reading-label">{translate('문서 설명')}</p>
          <p className="docs-reading-lead">{description.trim()}</p>
        </>
      )}
    </>
  )
}
