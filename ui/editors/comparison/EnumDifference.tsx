import { joinEnumValues, splitEnumValues } from '../../../contract/api/enumValues.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'

/** In more values than these nobody finds the one that has changed. */
const MOST_SHOWN_WHOLE = 20

interface EnumDifferenceProps {
  readonly text: string
  readonly otherText: string
}

/** The allowed values of one state; of a long list, those that the other state lacks. */
export function EnumDifference({ text, otherText }: EnumDifferenceProps) {
  const t = useTranslator()
  const values = splitEnumValues(text)
  const others = new Set(splitEnumValues(otherText))
  const own = values.filter((value) => !others.has(value))
  const commonCount = values.length - own.length
  const isReordered = own.length === 0 && commonCount === others.size
  if (values.length <= MOST_SHOWN_WHOLE || commonCount === 0 || isReordered) {
    return <code>{text.trim() || '-'}</code>
  }
  if (own.length === 0) return t('{0}개 항목', { 0: commonCount })
  return (
    <>
      <code>{joinEnumValues(own)}</code> {t('외 {0}개', { 0: commonCount })}
    </>
  )
}
