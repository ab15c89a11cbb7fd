/** What differs by where a document is read. The texts are Korean sources, translated when shown. */
export interface ReadingPlace {
  readonly headersTitle: string
  readonly openAtFirst: Readonly<Record<'headers' | 'request' | 'response' | 'errors', boolean>>
  /** Where the request URL and the description stand; in the strip, its maker shows them. */
  readonly overview: 'page' | 'strip'
  readonly hasRailLinks: boolean
  /** The last line of the rail, unless the page has one of its own. */
  readonly railNote: string
  readonly emptyGuide: string
  readonly untitledError: string
}

export const READING_PLACES = {
  workspace: {
    headersTitle: '요청 헤더',
    openAtFirst: { headers: true, request: true, response: false, errors: false },
    overview: 'page',
    hasRailLinks: true,
    railNote: '현재 공식 문서의 구조를 한 화면에서 확인합니다.',
    emptyGuide: '아직 작성된 본문이 없습니다.',
    untitledError: '',
  },
} satisfies Record<string, ReadingPlace>

export type ReadingPlaceName = keyof typeof READING_PLACES
