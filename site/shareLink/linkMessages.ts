/*
 * Words for visitors what went wrong with a link and what kind of link it is. A failure is judged
 * by the text of the server's message first and by its status where the text does not settle it,
 * so the order of the checks matters. The labels each depend on a single field, and everything is
 * translated at the moment of the call.
 */
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import type { ShareSourceType } from '../../contract/api/shares.ts'
import { formatSeoulDateTime } from '../../ui/core/display/dates.ts'
import { errorText } from '../../ui/core/errorText.ts'
import { ApiError, isApiReadAccessDenied } from '../../ui/core/http/apiError.ts'
import { toSourceText, translate } from '../../ui/core/language/translate.ts'

/** What a failure means to a visitor, and what they can do about it. */
export function publicLinkErrorMessage(failure: unknown, otherwise: string): string {
  // An error with no text, or only spaces, falls back to `otherwise`.
  const text = translate(errorText(failure, '').trim() || otherwise)
  // Only the server knows a link's state: a cancelled read says "취소" too.
  if (!(failure instanceof ApiError) || failure.status === 0) return text

  // The text was translated above, so it is turned back before it meets the patterns. Lower case
  // lets "Link EXPIRED" match /expired/.
  const said = toSourceText(text).toLowerCase()
  if (/expired|만료/.test(said)) {
    return translate('링크가 만료되었습니다. 공유자에게 새 링크를 요청하세요.')
  }
  // Stands before the check for 404, so that a missing link whose message says "deleted" is told
  // as no longer valid.
  if (/revoked|deleted|삭제|취소|폐기/.test(said)) {
    return translate('링크가 더 이상 유효하지 않습니다. 공유자에게 새 링크를 요청하세요.')
  }
  if (failure.status === 404) {
    return translate('공개 링크를 찾을 수 없습니다. 공유자에게 새 링크를 요청하세요.')
  }
  // A message that says a password is required asks for one; any other mention of a password is
  // taken as a wrong one.
  if (/password|비밀번호/.test(said)) {
    return /required|필요/.test(said)
      ? translate('공유자가 설정한 비밀번호가 필요합니다. 비밀번호를 입력해 주세요.')
      : translate('비밀번호가 맞지 않습니다. 공유자에게 받은 비밀번호를 다시 확인해 주세요.')
  }
  // A refusal keeps the server's words and adds advice: "No." becomes "No." followed by the hint
  // to ask the sender. Other failures, such as a 500 "Broken", pass unchanged.
  return isApiReadAccessDenied(failure)
    ? translate('{0} 공유자에게 접근 권한 또는 새 링크를 요청하세요.', { 0: text })
    : text
}

export function publicLinkKindLabel(targetType: ShareSourceType): string {
  return targetType === 'CATEGORY' ? translate('카테고리 공개 링크') : translate('문서 공개 링크')
}

export function publicLinkProtectionLabel({ passwordProtected }: PublicShareLinkMeta): string {
  return passwordProtected ? translate('비밀번호 보호') : translate('오픈 링크')
}

/**
 * Tells the date only and does not compare it with the present, so a past date reads the same way
 * as a coming one.
 */
export function publicLinkExpiryLabel({ expiresAt }: PublicShareLinkMeta): string {
  return expiresAt
    ? translate('만료 {0}', { 0: formatSeoulDateTime(expiresAt) })
    : translate('만료 없음')
}
