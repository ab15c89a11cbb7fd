import type {
  DirectShareRequest,
  DirectShareResult,
  ShareSourceType,
  ShareTargetType,
} from '../../../../contract/api/shares.ts'
import { translate } from '../../../core/language/translate.ts'
import type { ShareSubject } from './shareSubject.ts'

export interface Recipient {
  readonly type: ShareTargetType
  /** As it was typed. */
  readonly text: string
}

/** Why nothing can be sent to the recipient, or null. */
export function recipientProblem({ type, text }: Recipient): string | null {
  const entry = text.trim()
  if (type === 'USER') return entry ? null : '사용자 이메일을 입력해 주세요.'
  if (!entry) return '워크스페이스 ID를 입력해 주세요.'
  return /^\d+$/.test(entry) ? null : '워크스페이스 ID는 숫자로 입력해 주세요.'
}

export function directShareRequest(
  { publishedDocumentIds, sourceType }: ShareSubject,
  { type, text }: Recipient,
): DirectShareRequest {
  const subject = { publishedDocumentIds, sourceType }
  const entry = text.trim()
  return type === 'USER'
    ? {
        ...subject,
        targetType: type,
        targetUsername: entry,
        targetEmail: entry,
        targetWorkspaceId: null,
      }
    : {
        ...subject,
        targetType: type,
        targetUsername: null,
        targetEmail: null,
        targetWorkspaceId: Number(entry),
      }
}

export function isAlreadyShared({ createdCount, skippedCount }: DirectShareResult): boolean {
  return createdCount === 0 && skippedCount > 0
}

/** Whoever has no account hears of the share by mail alone, so the sender is told when none went out. */
export function directShareResultMessage(
  result: DirectShareResult,
  sourceType: ShareSourceType,
): string {
  const { mailSent, mailStatusMessage } = result
  if (mailSent || !mailStatusMessage) return outcomeText(result, sourceType)
  return translate('{0} {1} 받는 사람에게 직접 알려 주세요.', {
    0: () => outcomeText(result, sourceType),
    1: () => translate(mailStatusMessage),
  })
}

function outcomeText(result: DirectShareResult, sourceType: ShareSourceType): string {
  const { createdCount, skippedCount, targetType, targetLabel } = result
  const subject = () =>
    translate(sourceType === 'CATEGORY' ? '선택한 카테고리 문서' : '선택한 문서')
  if (isAlreadyShared(result)) {
    const isUser = targetType === 'USER'
    const recipient = () =>
      targetLabel.trim() || translate(isUser ? '해당 대상자' : '해당 워크스페이스')
    const values = { 0: recipient, 1: subject }
    return isUser
      ? translate('{0}은 이미 {1}를 공유 중인 대상자입니다.', values)
      : translate('{0}은 이미 {1}를 공유 중인 워크스페이스입니다.', values)
  }
  if (createdCount === 0) return translate('공유 요청을 처리했습니다.')
  if (skippedCount === 0) {
    return translate('{0} {1}건을 공유 요청으로 보냈습니다.', { 0: subject, 1: createdCount })
  }
  return translate('{0} 중 {1}건은 새로 공유했고, 이미 공유 중인 {2}건은 제외했습니다.', {
    0: subject,
    1: createdCount,
    2: skippedCount,
  })
}
