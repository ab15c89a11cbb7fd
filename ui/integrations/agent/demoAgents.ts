import type { LocalAiClientStatus } from '../../../contract/ai.ts'

export const DEMO_LOCAL_AI_AGENTS: readonly LocalAiClientStatus[] = [
  {
    id: 'codex',
    name: 'Codex',
    installed: true,
    cliInstalled: true,
    appInstalled: true,
    authenticated: true,
    authStatus: 'ready',
    version: '0.164.0',
    canLaunch: true,
  },
  {
    id: 'claude',
    name: 'Claude Code',
    installed: true,
    cliInstalled: true,
    appInstalled: false,
    authenticated: false,
    authStatus: 'login-required',
    version: '2.1.3',
    canLaunch: false,
  },
]
