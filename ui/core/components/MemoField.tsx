import { useTranslator } from '../language/useAppLanguage.ts'
import { TextAreaField } from './TextField.tsx'

const MEMO_LIMIT = 500

interface MemoFieldProps {
  readonly id?: string
  readonly label: string
  readonly placeholder: string
  readonly value: string
  readonly onChange: (value: string) => void
  readonly limit?: number
  readonly rows?: number
  /** Stands in the place of the note on the usual limit. */
  readonly hint?: string
  /** Stands in the place of the hint. */
  readonly error?: string | null
  readonly readOnly?: boolean
  readonly isSample?: boolean
}

/** A few sentences for a colleague. Blanks around them are not counted, since they are not sent. */
export function MemoField({ limit = MEMO_LIMIT, rows = 5, hint, ...props }: MemoFieldProps) {
  const t = useTranslator()
  return (
    <TextAreaField
      {...props}
      ref={goOnAtEnd}
      rows={rows}
      // A field that grows with its text takes no height from `rows`.
      style={{ minHeight: `calc(${rows}lh + 18px)` }}
      maxLength={limit}
      hint={hint ?? t('최대 500자까지 입력할 수 있습니다.')}
      counter={`${props.value.trim().length}/${limit}`}
    />
  )
}

/** For whoever closed the dialog to look something up. */
function goOnAtEnd(field: HTMLTextAreaElement | null): void {
  field?.setSelectionRange(field.value.length, field.value.length)
}
