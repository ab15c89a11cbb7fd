import { cut, fill } from '../base/text.ts'

/** Each with the places where it occurs, and with the number of those that aren't named; without that, all are. */
const MESSAGES = {
  noHost: ['기본 URL에 호스트가 없습니다: {0}', '기본 URL에 호스트가 없습니다: {0} 외 {1}건'],
  method: [
    '지원하지 않는 메서드는 제외했습니다: {0}',
    '지원하지 않는 메서드는 제외했습니다: {0} 외 {1}건',
  ],
  outerReference: [
    '외부 파일 참조는 가져오지 않았습니다: {0}',
    '외부 파일 참조는 가져오지 않았습니다: {0} 외 {1}건',
  ],
  cookie: [
    '쿠키 파라미터는 가져오지 않았습니다: {0}',
    '쿠키 파라미터는 가져오지 않았습니다: {0} 외 {1}건',
  ],
  form: [
    '폼 데이터 본문은 JSON 필드로 바꿨습니다: {0}',
    '폼 데이터 본문은 JSON 필드로 바꿨습니다: {0} 외 {1}건',
  ],
  bodyFormat: [
    '지원하지 않는 본문 형식은 제외했습니다: {0}',
    '지원하지 않는 본문 형식은 제외했습니다: {0} 외 {1}건',
  ],
  webhook: ['웹훅은 가져오지 않았습니다: {0}', '웹훅은 가져오지 않았습니다: {0} 외 {1}건'],
  furtherSuccess: [
    '성공 응답은 첫 번째만 가져왔습니다: {0}',
    '성공 응답은 첫 번째만 가져왔습니다: {0} 외 {1}건',
  ],
  largeBody: [
    '큰 본문은 일부 필드만 가져왔습니다: {0}',
    '큰 본문은 일부 필드만 가져왔습니다: {0} 외 {1}건',
  ],
  structure: [
    '표현할 수 없는 구조는 제외했습니다: {0}',
    '표현할 수 없는 구조는 제외했습니다: {0} 외 {1}건',
  ],
  changedAddress: ['기본 URL이 바뀌는 카테고리: {0}', '기본 URL이 바뀌는 카테고리: {0} 외 {1}건'],
  keptAddress: [
    '기본 URL을 그대로 둔 카테고리: {0}',
    '기본 URL을 그대로 둔 카테고리: {0} 외 {1}건',
  ],
  publishedAddress: [
    '배포한 문서도 쓰는 주소여서 기본 URL을 그대로 둔 카테고리: {0}',
    '배포한 문서도 쓰는 주소여서 기본 URL을 그대로 둔 카테고리: {0} 외 {1}건',
  ],
  sharedAddress: [
    '다른 API의 문서도 쓰는 주소여서 기본 URL을 그대로 둔 카테고리: {0}',
    '다른 API의 문서도 쓰는 주소여서 기본 URL을 그대로 둔 카테고리: {0} 외 {1}건',
  ],
  missingCategory: [
    '관리자가 먼저 만들어야 하는 카테고리: {0}',
    '관리자가 먼저 만들어야 하는 카테고리: {0} 외 {1}건',
  ],
  replacedEdit: ['직접 고친 내용을 파일의 내용으로 바꿉니다: {0}'],
  gone: ['파일에 더 이상 없어 그대로 둔 API: {0}'],
  tooLarge: ['너무 큰 API는 제외했습니다: {0}', '너무 큰 API는 제외했습니다: {0} 외 {1}건'],
} as const

type Kind = keyof typeof MESSAGES

export interface Warning {
  readonly kind: Kind
  readonly place: string
}

const KINDS = Object.keys(MESSAGES) as Kind[]
const MOST_PLACES = 3
const LONGEST_PLACE = 200

/** One text for each kind of thing that an import leaves out or changes, with the first places. */
export class Warnings {
  readonly #places = new Map<Kind, Set<string>>()

  add(kind: Kind, place: string) {
    const places = this.#places.get(kind) ?? new Set()
    this.#places.set(kind, places.add(place))
  }

  /** What it warns of, wherever that is. */
  kinds(): readonly Kind[] {
    return KINDS.filter((kind) => this.#places.has(kind))
  }

  texts(): readonly string[] {
    return this.kinds().map((kind) => {
      const places = [...(this.#places.get(kind) ?? [])]
      const [all, some]: readonly [string, string?] = MESSAGES[kind]
      const named = places
        .slice(0, some ? MOST_PLACES : Infinity)
        .map((place) => cut(place, LONGEST_PLACE))
        .join(', ')
      const moreCount = places.length - MOST_PLACES
      return some && moreCount > 0 ? fill(some, named, moreCount) : fill(all, named)
    })
  }
}
