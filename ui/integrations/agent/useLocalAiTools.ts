import { useCallback, useEffect, useState } from 'react'
import type { LocalAiClientStatus } from '../../../contract/ai.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useExclusiveRun } from '../../core/state/useExclusiveRun.ts'
import { DEMO_LOCAL_AI_AGENTS } from './demoAgents.ts'
import {
  currentLocalAiAccountId,
  readLocalAiProvider,
  saveLocalAiProvider,
  useLocalAiAccountId,
  useLocalAiProvider,
} from './providerStore.ts'
import { isKnownToBeUnusable } from './toolStatus.ts'

export interface LocalAiTools {
  /** Empty until the first answer, and in a browser. */
  readonly tools: readonly LocalAiClientStatus[]
  /** The tool that the account has chosen, unless it is known to be of no use. */
  readonly agent: LocalAiClientStatus | null
  readonly isChecking: boolean
  /** What the last check threw, or null. */
  readonly failure: unknown
  readonly check: () => Promise<void>
}

/** The AI tools of this computer; checked at the start, and with another account or language. */
export function useLocalAiTools(demoMode: boolean): LocalAiTools {
  const language = useAppLanguage()
  const accountId = useLocalAiAccountId()
  const provider = useLocalAiProvider(demoMode)
  const [found, setFound] = useState<readonly LocalAiClientStatus[]>([])
  const [failure, setFailure] = useState<unknown>(null)
  const { running, run } = useExclusiveRun<'check'>(accountId)

  const check = useCallback(async () => {
    const bridge = desktopBridge()
    if (demoMode || !bridge?.listLocalAiClients) return
    await run('check', async (signal) => {
      setFailure(null)
      try {
        const tools = await bridge.listLocalAiClients()
        if (signal.aborted || currentLocalAiAccountId() !== accountId) return
        setFound(tools)
        const chosen = tools.find(({ id }) => id === readLocalAiProvider())
        if (chosen && isKnownToBeUnusable(chosen)) saveLocalAiProvider(null)
      } catch (error) {
        if (!signal.aborted) setFailure(error)
      }
    })
  }, [demoMode, accountId, run])

  // biome-ignore lint/correctness/useExhaustiveDependencies: the host words its answer in the language
  useEffect(() => {
    void check()
  }, [check, language])

  const tools = demoMode ? DEMO_LOCAL_AI_AGENTS : found
  const agent = tools.find((tool) => tool.id === provider && !isKnownToBeUnusable(tool)) ?? null
  return { tools, agent, isChecking: running !== null, failure, check }
}
