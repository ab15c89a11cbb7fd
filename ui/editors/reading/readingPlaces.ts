/** What differs by where a document is read. The texts are Korean sources, translated when shown. */
export interface ReadingPlace {
  readonly headersTitle: string
  readonly openAtFirst: Readonly<Record<'headers' | 'request' | 'response' | 'errors', boolean>>
  /** Where the description stands: under the request URL, in one card with it, or in the strip. */
  readonly overview: 'page' | 'card' | 'strip'
  /** Of the button beside the request URL; without it there is none. */
  readonly copyLabel?: string
  /** Path and query parameters as one section, or as two. */
  readonly parameters: 'together' | 'apart'
  readonly hasRailLinks: boolean
  /** The last line of the rail, where it is the same for every document. */
  readonly railNote?: string
  readonly emptyGuide: string
  readonly untitledError: string
}

const SHARED = {
  headersTitle: '최종 요청 헤더',
  openAtFirst: { headers: true, request: true, response: false, errors: false },
  emptyGuide: '작성된 본문이 없습니다.',
  untitledError: '오류 응답',
}

export const READING_PLACES = {
  workspace: {
    headersTitle: '요청 헤더',
    openAtFirst: { headers: true, request: true, response: false, errors: false },
    overview: 'page',
    parameters: 'together',
    hasRailLinks: true,
    railNote: '현재 공식 문서의 구조를 한 화면에서 확인합니다.',
    emptyGuide: '아직 작성된 본문이 없습니다.',
    untitledError: '',
  },
  published: {
    ...SHARED,
    overview: 'page',
    copyLabel: '복사',
    parameters: 'apart',
    hasRailLinks: true,
  },
  received: { ...SHARED, overview: 'card', parameters: 'together', hasRailLinks: false },
  public: {
    ...SHARED,
    openAtFirst: { headers: true, request: true, response: true, errors: true },
    overview: 'strip',
    copyLabel: 'URL 복사',
    parameters: 'apart',
    hasRailLinks: false,
    untitledError: '',
  },
} satisfies Record<string, ReadingPlace>

export type ReadingPlaceName = keyof typeof READING_PLACES
