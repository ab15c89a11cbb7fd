// What a category gets from its parents, as the form being typed leaves it.
import type { CategoryDetail } from '../../../contract/api/categories.ts'
import { translate } from '../../core/language/translate.ts'
import { trimBaseUrl } from '../../model/request/requestUrl.ts'
import { type HeaderEditRow, toHeaderEditRows } from '../../model/rows.ts'

/**
 * The parents' headers that no own row overrides. Under a key that the category has saved, the
 * detail holds its own value: the parent's is known again only after the next save.
 */
export function inheritedHeaderRows(
  detail: CategoryDetail,
  ownRows: readonly HeaderEditRow[],
): HeaderEditRow[] {
  if (!detail.headersInherited) return []
  const comparable = ({ key }: HeaderEditRow) => key.trim().toLowerCase()
  const hidden = new Set(['', ...[...toHeaderEditRows(detail.headers), ...ownRows].map(comparable)])
  return toHeaderEditRows(detail.effectiveHeaders).filter((row) => !hidden.has(comparable(row)))
}

/**
 * What applies to a category that would be saved with this URL of its own. The saved one no longer counts: a draft
 * may be about to remove it, or be older.
 */
export function appliedBaseUrl(detail: CategoryDetail, ownBaseUrl: string): string {
  const inherited = detail.baseUrlInherited ? detail.effectiveBaseUrl : null
  return trimBaseUrl(ownBaseUrl) || trimBaseUrl(inherited)
}

export function baseUrlHint(detail: CategoryDetail, ownBaseUrl: string): string {
  if (ownBaseUrl.trim()) {
    return detail.parentId === null
      ? translate('이 카테고리에 직접 설정한 기본 URL입니다.')
      : translate(
          '이 카테고리에 직접 설정한 기본 URL입니다. 값을 비우고 저장하면 부모 상속으로 돌아갑니다.',
        )
  }
  if (!detail.baseUrlInherited) {
    return translate(
      '아직 카테고리 기본 URL이 없습니다. 입력 후 저장하면 이 카테고리 문서에 공통 적용됩니다.',
    )
  }
  return detail.baseUrlSourceCategoryName
    ? translate(
        '현재 {0} 카테고리의 기본 URL을 상속 중입니다. 부모 값이 바뀌면 여기에도 바로 반영됩니다.',
        { 0: detail.baseUrlSourceCategoryName },
      )
    : translate(
        '현재 부모 기본 URL 상속 상태입니다. 상위 카테고리에 URL이 설정되면 자동 적용됩니다.',
      )
}

export function headerHint(detail: CategoryDetail, ownRows: readonly HeaderEditRow[]): string {
  if (!detail.headersInherited) {
    return translate(
      '이 카테고리 문서에 공통 적용할 헤더를 정의합니다. 같은 카테고리 문서에서 반복되는 인증/식별 헤더에 적합합니다.',
    )
  }
  return ownRows.length > 0
    ? translate(
        '상위 카테고리 헤더와 함께 적용됩니다. 같은 키를 추가하면 이 카테고리 값이 우선합니다.',
      )
    : translate(
        '현재 상위 카테고리 공통 헤더를 함께 상속 중입니다. 여기서 같은 키를 추가하면 재정의됩니다.',
      )
}
