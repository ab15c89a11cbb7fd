import type { LocalAiProviderId } from '../../../contract/api/git.ts'
import { nativeText } from '../../texts.ts'

export interface Provider {
  /** Also the name of its command. */
  readonly id: LocalAiProviderId
  readonly name: string
  /** The tool's own check of its sign-in: its keys and settings are never read here. */
  readonly authArgs: readonly string[]
}

export const PROVIDERS: readonly Provider[] = [
  { id: 'codex', name: 'Codex', authArgs: ['login', 'status'] },
  { id: 'claude', name: 'Claude Code', authArgs: ['auth', 'status'] },
]

export function requireProvider(id: unknown): Provider {
  const provider = PROVIDERS.find((one) => one.id === id)
  if (!provider) throw new Error(nativeText('지원하지 않는 AI 에이전트입니다.'))
  return provider
}
