import { Badge, type BadgeTone } from '../../core/components/Badge.tsx'
import { NameText } from '../../core/components/BreakingText.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { AppliedHeader, HeaderSource } from '../../model/request/headers.ts'
import { textWidth } from '../fieldTable/columnRoom.ts'
import { ReadingTable, TextCell } from '../fieldTable/ReadingTable.tsx'
import './AppliedHeaderTable.css'

type ShownHeader = Pick<AppliedHeader, 'key' | 'value' | 'description'> & {
  readonly source?: HeaderSource
}

const SOURCE_LABELS: Readonly<Record<HeaderSource, string>> = {
  category: '카테고리 공통 헤더::one',
  document: '문서 전용 헤더::one',
  override: '문서가 재정의',
}

const SOURCE_TONES: Readonly<Record<HeaderSource, BadgeTone>> = {
  category: 'success',
  document: 'accent',
  override: 'warning',
}

/** In pixels, with the gap before the badge. */
const BADGE_PADDING = 22
const BADGE_LETTER = 6.6

/** The headers that a request is sent with, each with where it comes from if that is known. */
export function AppliedHeaderTable({ rows }: { readonly rows: readonly ShownHeader[] }) {
  useAppLanguage()
  if (rows.length === 0) return null
  const keys = rows.map(({ key, source }) => ({
    text: key,
    beside: source ? BADGE_PADDING + textWidth(translate(SOURCE_LABELS[source]), BADGE_LETTER) : 0,
  }))
  const textsOf = (member: 'value' | 'description') =>
    rows.flatMap(({ [member]: text }) => (text ? [{ text }] : []))
  const columns = [
    { heading: translate('키'), texts: keys, longestWord: 240 },
    { heading: translate('예시 값'), texts: textsOf('value'), longestWord: 140, isOftenLong: true },
    { heading: translate('설명'), texts: textsOf('description'), isProse: true },
  ]
  return (
    <ReadingTable label={translate('적용 헤더')} columns={columns}>
      {rows.map(({ key, value, description, source }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: the rows hold no state, and keys may repeat
        <tr key={index}>
          <td data-column="name">
            <span className="docs-header-key">
              <code>
                <NameText name={key || '-'} />
              </code>
              {source && (
                <Badge tone={SOURCE_TONES[source]} className="docs-header-source">
                  {translate(SOURCE_LABELS[source])}
                </Badge>
              )}
            </span>
          </td>
          <TextCell column="example" label={translate('예시 값')} text={value} />
          <TextCell column="desc" label={translate('설명')} text={description} />
        </tr>
      ))}
    </ReadingTable>
  )
}
