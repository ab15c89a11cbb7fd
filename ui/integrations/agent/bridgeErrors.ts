import { errorText } from '../../core/errorText.ts'
import { translate } from '../../core/language/translate.ts'

const BRIDGE_PREFIX = /^Error invoking remote method '[^']+':\s*(?:Error:\s*)?/i
const NO_HANDLER =
  /No handler registered for ['"]quorvane:(?:list|open|select|run|cancel)-local-ai-(?:client|source|task)/i

/** What a failed call of the bridge or the backend says, without the bridge's own words. */
export function desktopErrorMessage(error: unknown): string {
  const otherwise = translate('요청을 완료하지 못했습니다. 다시 시도해 주세요.')
  return errorText(error, otherwise).replace(BRIDGE_PREFIX, '')
}

/** The same for the AI tools, whose channels an older host may lack. */
export function describeLocalAiBridgeError(error: unknown): string {
  if (isHostOutdated(error)) {
    return translate(
      '로컬 AI 브리지를 시작하려면 Quorvane 데스크톱 앱을 완전히 종료한 뒤 다시 실행해 주세요.',
    )
  }
  return (
    messageOf(error).replace(BRIDGE_PREFIX, '') ||
    translate('이 PC의 AI 도구를 확인하지 못했습니다.')
  )
}

/** The screen has been updated, and the host that runs has not. */
export function isHostOutdated(error: unknown): boolean {
  return NO_HANDLER.test(messageOf(error))
}

function messageOf(error: unknown): string {
  return error instanceof Error ? error.message : String(error ?? '')
}
