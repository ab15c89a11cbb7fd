import type { SelectOption } from '../../../core/components/SelectField.tsx'
import { translate } from '../../../core/language/translate.ts'
import type { BlockOf, TextBlockKind } from '../blocks.ts'

export interface BlockFormProps<Kind extends TextBlockKind> {
  readonly block: BlockOf<Kind>
  /** Where the text was pressed to get its form. */
  readonly pressed?: CaretPosition | null
  readonly onChange: (block: BlockOf<Kind>) => void
}

/** Ties controls to the members of a record: `<TextField {...field('title')} />`. */
export function fieldsOf<Fields>(record: Fields, onChange: (record: Fields) => void) {
  return <Name extends keyof Fields>(name: Name) => ({
    value: record[name],
    onChange: (value: Fields[Name]) => onChange({ ...record, [name]: value }),
  })
}

/** The options of a select, from the Korean label of each value. */
export function optionsOf<Value extends string>(
  labels: Readonly<Record<Value, string>>,
): SelectOption<Value>[] {
  const values = Object.keys(labels) as Value[]
  return values.map((value) => ({ value, label: translate(labels[value]) }))
}
