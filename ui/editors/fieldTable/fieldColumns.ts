import { translate } from '../../core/language/translate.ts'
import { takesExample } from '../../model/records.ts'
import type { FieldColumn, FieldValues } from './fieldValues.ts'

/** In their order. */
const TITLES: Readonly<Record<FieldColumn, string>> = {
  name: '속성',
  desc: '설명',
  type: '타입',
  required: '필수',
  length: '길이',
  example: '예시 값',
  defaultValue: '기본값',
  enumValues: 'enum',
}

export function fieldColumns(includeLength: boolean, includeExamples: boolean): FieldColumn[] {
  return (Object.keys(TITLES) as FieldColumn[])
    .filter((column) => includeLength || column !== 'length')
    .filter((column) => includeExamples || column !== 'example')
}

export function fieldColumnTitle(column: FieldColumn): string {
  return translate(TITLES[column])
}

/** What a reader sees in a cell; empty where it has nothing to say. */
export function cellText(column: FieldColumn, values: FieldValues, hasChildren: boolean): string {
  switch (column) {
    case 'required':
      return values.required ? translate('예') : ''
    case 'example':
      return takesExample(values.type, hasChildren) ? values.example.trim() : ''
    default:
      return values[column].trim()
  }
}
