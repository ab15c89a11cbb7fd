import type { BodyFormat, ErrorResponseBody } from '../../../contract/api/rows.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { TitleText } from '../../core/components/BreakingText.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { errorCodeLabel } from '../../core/display/fieldText.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import { BodyTable } from './BodyTable.tsx'
import { FoldingCard } from './FoldingCard.tsx'
import './ErrorResponseList.css'

interface ErrorResponseListProps {
  readonly responses: readonly ErrorResponseBody[]
  /** That of the document's response. */
  readonly format: BodyFormat
  readonly isOpenAtFirst: boolean
}

export function ErrorResponseList({ responses, format, isOpenAtFirst }: ErrorResponseListProps) {
  useAppLanguage()
  if (responses.length === 0) return null
  return (
    <section className="docs-error-list">
      <SectionTitle title={translate('오류 응답::many')} tone="error" />
      {responses.map((response, index) => (
        <FoldingCard
          // biome-ignore lint/suspicious/noArrayIndexKey: stored responses are known by their place
          key={index}
          title={<ErrorHeading response={response} />}
          className="docs-error-card"
          isOpenAtFirst={isOpenAtFirst}
        >
          {format !== 'XML' && response.fields.length === 0 ? (
            <EmptyState title={translate('등록된 오류 응답 본문 필드가 없습니다.')} />
          ) : (
            <BodyTable
              format={format}
              raw={response.bodyRaw}
              fields={response.fields}
              emptyXmlText={translate('등록된 오류 응답 XML 구조가 없습니다.')}
            />
          )}
        </FoldingCard>
      ))}
    </section>
  )
}

interface ErrorHeadingProps {
  /** Its body stands below. */
  readonly response: Omit<ErrorResponseBody, 'fields' | 'bodyRaw' | 'sortOrder'>
}

function ErrorHeading({ response }: ErrorHeadingProps) {
  useAppLanguage()
  const { statusCode, title, description, ...others } = response
  nothingLeft(others)
  const text = description.trim()
  const saysMore = text !== '' && oneLine(text) !== oneLine(title)
  return (
    <span className="docs-error-heading">
      <Badge tone="danger">{errorCodeLabel(statusCode)}</Badge>
      <span>
        <TitleText title={title} />
      </span>
      {saysMore && <span className="docs-error-description">{text}</span>}
    </span>
  )
}

function oneLine(text: string): string {
  return text.trim().replace(/\s+/g, ' ')
}
