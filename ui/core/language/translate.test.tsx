import { beforeEach, describe, expect, it } from 'vitest'
import { ENGLISH_DICTIONARY } from '../../i18n/englishDictionary.ts'
import { setAppLanguage } from './languageStore.ts'
import { fillPlaceholders } from './placeholders.ts'
import { toSourceText, translate } from './translate.ts'

beforeEach(() => setAppLanguage('en'))

describe('translate in English', () => {
  it.each([
    ['  확인 ', {}, '  Confirm '],
    ['', {}, ''],
    ['개', {}, ''],
    ['문서 {0}개', { 0: 1 }, '1 document'],
    ['문서 {0}개', { 0: 0 }, '0 documents'],
    ['요청 실패 ({0})', { 0: 500 }, 'Request failed (500)'],
    ['사전에 없는 글 {0}', { 0: '값' }, '사전에 없는 글 값'],
    ['{"orderId": "{orderId}"}', { 0: 'x' }, '{"orderId": "{orderId}"}'],
    // Filled before they came here.
    ['문서 1개', {}, '1 document'],
    ['문서 1,234개', {}, '1,234 documents'],
    ['공유 대상 7곳 중 3곳', {}, '3 of 7 recipients'],
    ['AI 작업을 완료하지 못했습니다: exit 1', {}, "Couldn't complete AI task: exit 1"],
    // Ends like an entry, but is none.
    ['내 친구 날개', {}, '내 친구 날개'],
    ['5', {}, '5'],
    ['Confirm', {}, 'Confirm'],
  ] as const)('%j with %j', (text, values, expected) => {
    expect(translate(text, values)).toBe(expected)
  })
})

it('reads a message that names hundreds of documents', () => {
  const named = 'GET /orders,'.repeat(300)
  expect(translate(`직접 고친 내용을 파일의 내용으로 바꿉니다: ${named}`)).toBe(
    `Replaces manual edits with what the file says: ${named}`,
  )
})

it('reads every message that was filled elsewhere as the entry it was made from', () => {
  const values = { 0: '12', 1: '34', 2: '5', 3: '6', 4: '7' }
  // Where two values touch, nobody can tell them apart; and a filled text no longer says its sense.
  const sources = [...ENGLISH_DICTIONARY.keys()].filter((source) => !/\}\{|::/.test(source))
  const misread = sources.filter((source) => {
    const filled = fillPlaceholders(source, values)
    // First without the memory of what `translate` filled itself.
    return filled !== source && translate(filled) !== translate(source, values)
  })
  expect(misread).toEqual([])
})

describe('after a change of language', () => {
  it('shows a text that a screen kept in the new language', async () => {
    const kept = [
      translate('확인'),
      translate('반려'),
      translate('반려::state'),
      translate('문서 {0}개', { 0: 3 }),
      translate('{0} 로고', { 0: '결제팀' }),
      '12 results',
    ]
    expect(kept).toEqual([
      'Confirm',
      'Reject',
      'Rejected',
      '3 documents',
      '결제팀 logo',
      '12 results',
    ])
    await setAppLanguage('ko')
    expect(kept.map((text) => translate(text))).toEqual([
      '확인',
      '반려',
      '반려',
      '문서 3개',
      '결제팀 로고',
      '검색 결과 12건',
    ])
  })
})

describe('toSourceText', () => {
  it('finds the Korean words behind what is shown, line by line', () => {
    const lines = [translate('{0} 로고', { 0: '결제팀' }), translate('확인'), 'unknown', '닫기']
    expect(toSourceText(lines.join('\n'))).toBe('결제팀 로고\n확인\nunknown\n닫기')
  })
})
