import type { ImportOperation, ImportPreview } from '../../../contract/api/imports.ts'
import type { BadgeTone } from '../../core/components/Badge.tsx'
import { translate } from '../../core/language/translate.ts'
import type { ImportSourceKind } from '../../model/interchange/importSource.ts'

interface OperationStatus {
  readonly label: string
  readonly tone: BadgeTone
  /** The import leaves the document as it is. */
  readonly isSkipped?: boolean
}

/** What an import does with the operation. Only OpenAPI documents are compared with existing ones. */
export function operationStatus(
  { duplicate, changeStatus }: ImportOperation,
  kind: ImportSourceKind,
): OperationStatus {
  if (!duplicate) return { label: translate('신규'), tone: 'success' }
  if (kind !== 'openapi') return { label: translate('같은 경로 있음'), tone: 'neutral' }
  switch (changeStatus) {
    case 'CHANGED':
      return { label: translate('변경 있음'), tone: 'success' }
    case 'UNCHANGED':
      return { label: translate('변경 없음'), tone: 'warning', isSkipped: true }
    case 'CONFLICT':
      return { label: translate('검토 충돌'), tone: 'warning', isSkipped: true }
    default:
      return { label: translate('제외 예정'), tone: 'warning', isSkipped: true }
  }
}

/** How many documents an import will create or change. */
export function applicableCountOf(preview: ImportPreview, kind: ImportSourceKind): number {
  if (kind !== 'openapi') return preview.totalOperationCount
  return [
    ...preview.categories.flatMap(({ operations }) => operations),
    ...preview.uncategorizedOperations,
  ].filter(({ duplicate, changeStatus }) => !duplicate || changeStatus === 'CHANGED').length
}
