import type { FieldType } from '../../../contract/api/rows.ts'
import { translate } from '../language/translate.ts'

/** A stored field row, or one that an editor holds. */
export interface ShownField {
  readonly type?: FieldType
  readonly fieldName?: string
  readonly name?: string
  readonly exampleValue?: string
  readonly example?: string
}

export function fieldDisplayName(field: ShownField): string {
  return (field.fieldName ?? field.name ?? '').trim() || '-'
}

export function fieldDisplayExample(field: ShownField): string {
  if (field.type === 'OBJECT' || field.type === 'ARRAY') return '-'
  return (field.exampleValue ?? field.example ?? '').trim() || '-'
}

/** Every type looks the same: the word tells them apart. */
export function fieldTypeBadgeClass(_type?: FieldType): string {
  return 'docs-field-type'
}

export function errorCodeLabel(statusCode: string | number | null | undefined): string {
  return String(statusCode ?? '').trim() || translate('코드 미입력')
}
