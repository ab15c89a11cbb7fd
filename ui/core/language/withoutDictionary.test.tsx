/*
 * Runs translate and the wording of decision dialogs in Korean while no dictionary is loaded, when
 * any text with a Korean letter counts as a source. The last case switches to English and leaves
 * it so, which is why it has to stay last.
 */
import { afterEach, expect, it } from 'vitest'
import { isDestructiveQuestion, pickDecisionVerb } from '../dialogs/decisionWording.ts'
import { loadedDictionary } from './dictionary.ts'
import { getCurrentAppLanguage, setAppLanguage } from './languageStore.ts'
import { translate } from './translate.ts'

afterEach(() => {
  // Fails a case that loaded the dictionary while still in Korean.
  if (getCurrentAppLanguage() === 'ko') expect(loadedDictionary()).toBeNull()
})

// A marker after a source is dropped, but the same signs in a value or a finished message stay.
it.each([
  [' 반려::state ', {}, ' 반려 '],
  ['내보내는 중...::member', {}, '내보내는 중...'],
  ['문서 {0}개', { 0: '주문::list' }, '문서 주문::list개'],
  ['끝내지 못했습니다: std::exception', {}, '끝내지 못했습니다: std::exception'],
])('Korean reads %j with %j as %j', (text, values, expected) => {
  expect(translate(text, values)).toBe(expected)
})

it.each([
  [
    translate('"{0}" 초대를 취소할까요?\n기존 링크는 더 이상 사용할 수 없습니다.', { 0: '삭제' }),
    '취소하기',
    false,
  ],
  [translate('{0}의 연결을 해제할까요?', { 0: '승인 후 삭제' }), '확인', false],
  [`${translate('{0}에서 나갈까요?', { 0: '삭제' })}\n${translate('확인')}`, '나가기', false],
  ['문서 "삭제할까요"를 배포할까요?', '배포', false],
  ['문서 "숨길까요"를 삭제할까요?', '삭제', true],
])('the names in %j give it neither verb nor colour', (question, verb, isDestructive) => {
  expect([pickDecisionVerb(question), isDestructiveQuestion(question)]).toEqual([
    verb,
    isDestructive,
  ])
})

// Both were remembered when filled; the one without an entry keeps its Korean form.
it('a text that was kept from before the first change to English is translated', async () => {
  const kept = [translate('{0} 로고', { 0: '결제팀' }), translate('없는 글 {0}', { 0: 1 })]
  await setAppLanguage('en')
  expect(kept.map((text) => translate(text))).toEqual(['결제팀 logo', '없는 글 1'])
})
