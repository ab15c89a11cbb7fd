/*
 * Two text cells for the rows of the XML editor, each a `CellInput` with its own class, label and
 * placeholder. The props are spread last, so a label or placeholder from the caller replaces the
 * default.
 */
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { CellInput } from '../fieldTable/cells.tsx'

interface XmlCellProps {
  readonly label?: string
  readonly placeholder?: string
  readonly value: string
  readonly onChange: (value: string) => void
}

export function PrefixCell(props: XmlCellProps) {
  const t = useTranslator()
  return (
    <CellInput
      isCode
      className="spec-xml-prefix"
      label={t('접두사')}
      placeholder="prefix"
      {...props}
    />
  )
}

export function DescriptionCell(props: XmlCellProps) {
  const t = useTranslator()
  return (
    <CellInput
      className="spec-xml-description"
      label={t('설명')}
      placeholder={t('설명...')}
      {...props}
    />
  )
}
