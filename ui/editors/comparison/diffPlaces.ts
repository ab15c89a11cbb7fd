/** Where a comparison is shown: between two versions, or as the preview of a review request. */
export type DiffPlace = 'versions' | 'review'

interface PlaceRules {
  /** Else a marked entry has a sign. */
  readonly hasChips: boolean
  readonly showsStatusCode: boolean
  readonly requiredText: string
  readonly optionalText: string
  readonly noHeadersText: string
  /** Whether a guide differs where the same words stand in other markup. */
  readonly comparesFormatting: boolean
}

export const DIFF_PLACES: Readonly<Record<DiffPlace, PlaceRules>> = {
  versions: {
    hasChips: true,
    showsStatusCode: false,
    requiredText: '필수',
    optionalText: '선택',
    noHeadersText: '등록된 요청 헤더가 없습니다.',
    comparesFormatting: false,
  },
  review: {
    hasChips: false,
    showsStatusCode: true,
    requiredText: '예',
    optionalText: '',
    noHeadersText: '문서 전용 헤더가 없습니다.',
    comparesFormatting: true,
  },
}
