/*
 * Runs each failure through publicLinkErrorMessage twice, first in Korean and then in English,
 * against one pattern per language. The language is shared by the whole module, so it goes back to
 * Korean after each case.
 */
import { afterEach, expect, it } from 'vitest'
import { ApiError, readCancelledError, toNetworkApiError } from '../../ui/core/http/apiError.ts'
import { setAppLanguage } from '../../ui/core/language/languageStore.ts'
import { publicLinkErrorMessage } from './linkMessages.ts'

afterEach(() => setAppLanguage('ko'))

/**
 * Gives a function instead of an error, so that each expectation builds its error under the
 * language set at that moment.
 */
const answer = (status: number, message: string) => () => new ApiError(message, status, '')

// Several rows pin the order of the checks: "Link EXPIRED" with 404 is told as expired, not as
// missing, and "no such password" with 404 as missing, not as a wrong password.
it.each([
  [answer(404, 'Link EXPIRED'), /^링크가 만료/, /^This link has expired/],
  [answer(403, '폐기된 링크'), /^링크가 더 이상/, /^This link is no longer valid/],
  [answer(404, 'no such password'), /^공개 링크를 찾을 수 없습니다. 공유자/, /not found. Ask/],
  [answer(401, '비밀번호가 필요합니다.'), /^공유자가 설정한/, /^The sender requires/],
  [answer(403, 'No.'), /^No. 공유자에게 접근/, /^No. Ask the sender for access or a new link.$/],
  [answer(500, 'Broken'), /^Broken$/, /^Broken$/],
  [readCancelledError, /^조회가 취소되었습니다.$/, /cancel/],
  [() => toNetworkApiError('', readCancelledError()), /^요청이 취소되었습니다.$/, /cancel/],
  [() => 'no error', /^otherwise$/, /^otherwise$/],
])('words failure %# in both languages', async (fail, korean, english) => {
  expect(publicLinkErrorMessage(fail(), 'otherwise')).toMatch(korean)
  // Awaited, because the second message must not be worded before the switch is done.
  await setAppLanguage('en')
  expect(publicLinkErrorMessage(fail(), 'otherwise')).toMatch(english)
})
