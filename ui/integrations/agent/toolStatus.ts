import type { LocalAiClientStatus } from '../../../contract/ai.ts'
import type { LocalAiProviderId } from '../../../contract/api/git.ts'
import { translate } from '../../core/language/translate.ts'

export const AI_PROVIDER_NAMES: Readonly<Record<LocalAiProviderId, string>> = {
  codex: 'Codex',
  claude: 'Claude Code',
}

export interface ToolStatusLabel {
  readonly label: string
  readonly detail: string
  readonly tone: 'ready' | 'warning' | 'muted'
}

export function localAiStatusLabel({ authStatus, name }: LocalAiClientStatus): ToolStatusLabel {
  switch (authStatus) {
    case 'ready':
      return {
        label: translate('연결 가능'),
        detail: translate('설치와 로그인 상태를 확인했습니다.'),
        tone: 'ready',
      }
    case 'login-required':
      return {
        label: translate('로그인 필요'),
        detail: translate('{0}에서 먼저 로그인한 뒤 다시 확인해 주세요.', { 0: name }),
        tone: 'warning',
      }
    case 'cli-required':
      return {
        label: translate('CLI 필요'),
        detail: translate('데스크톱 앱은 찾았지만 로컬 브리지용 CLI가 필요합니다.'),
        tone: 'warning',
      }
    case 'unknown':
      return {
        label: translate('확인 필요'),
        detail: translate('상태 확인이 완료되지 않았습니다. 다시 시도해 주세요.'),
        tone: 'warning',
      }
    case 'not-installed':
      return {
        label: translate('설치되지 않음'),
        detail: translate('이 PC에서 앱이나 CLI를 찾지 못했습니다.'),
        tone: 'muted',
      }
  }
}

/** A check that only ran out of time proves nothing against a tool. */
export function isKnownToBeUnusable({ authStatus }: LocalAiClientStatus): boolean {
  return authStatus !== 'ready' && authStatus !== 'unknown'
}
