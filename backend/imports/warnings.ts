import { cut, fill } from '../base/text.ts'

const MESSAGES = {
  method: '지원하지 않는 메서드는 제외했습니다: {0}',
  outerReference: '외부 파일 참조는 가져오지 않았습니다: {0}',
  cookie: '쿠키 파라미터는 가져오지 않았습니다: {0}',
  form: '폼 데이터 본문은 JSON 필드로 바꿨습니다: {0}',
  bodyFormat: '지원하지 않는 본문 형식은 제외했습니다: {0}',
  furtherSuccess: '성공 응답은 첫 번째만 가져왔습니다: {0}',
  keptAddress: '기본 URL을 그대로 둔 카테고리: {0}',
  tooLarge: '너무 큰 API는 제외했습니다: {0}',
} as const

const MOST_PLACES = 3
const LONGEST_PLACE = 200

export function hasWarning(texts: readonly string[], kind: keyof typeof MESSAGES): boolean {
  return texts.some((text) => text.startsWith(fill(MESSAGES[kind], '')))
}

/** One text for each kind of thing that an import leaves out or changes, with the first places. */
export class Warnings {
  readonly #places = new Map<keyof typeof MESSAGES, Set<string>>()

  add(kind: keyof typeof MESSAGES, place: string) {
    const places = this.#places.get(kind) ?? new Set()
    if (places.size < MOST_PLACES) this.#places.set(kind, places.add(cut(place, LONGEST_PLACE)))
  }

  texts(): string[] {
    const kinds = Object.keys(MESSAGES) as (keyof typeof MESSAGES)[]
    return kinds.flatMap((kind) => {
      const places = this.#places.get(kind)
      return places ? [fill(MESSAGES[kind], [...places].join(', '))] : []
    })
  }
}
