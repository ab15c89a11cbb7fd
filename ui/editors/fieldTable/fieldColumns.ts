import { translate } from '../../core/language/translate.ts'
import type { FieldColumn } from './fieldValues.ts'

export function fieldColumns(includeLength: boolean, includeExamples: boolean): FieldColumn[] {
  return [
    'name',
    'desc',
    'type',
    'required',
    ...(includeLength ? (['length'] as const) : []),
    ...(includeExamples ? (['example'] as const) : []),
    'defaultValue',
    'enumValues',
  ]
}

export function fieldColumnTitle(column: FieldColumn): string {
  switch (column) {
    case 'name':
      return translate('속성')
    case 'desc':
      return translate('설명')
    case 'type':
      return translate('타입')
    case 'required':
      return translate('필수')
    case 'length':
      return translate('길이')
    case 'example':
      return translate('예시 값')
    case 'defaultValue':
      return translate('기본값')
    case 'enumValues':
      return 'enum'
  }
}
