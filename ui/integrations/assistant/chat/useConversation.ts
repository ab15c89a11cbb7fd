import { useEffect, useState } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import type { EndpointTestContext } from '../../../core/screens/endpointTestContext.ts'
import { useExclusiveRun } from '../../../core/state/useExclusiveRun.ts'
import { desktopErrorMessage } from '../../agent/bridgeErrors.ts'
import { useLocalAiProvider } from '../../agent/providerStore.ts'
import { askAgent } from '../answers/askAgent.ts'
import { answerInDemo } from '../answers/demoAnswers.ts'
import { buildLocalHowToAnswer, WELCOME } from '../answers/localAnswers.ts'
import type { AssistantMessage } from '../answers/message.ts'
import type { UserQuestion } from '../documentNames.ts'
import type { Situation } from '../evidence/investigation.ts'

export interface ConversationInputs {
  readonly situation: Situation
  readonly latestTest: EndpointTestContext | null
  readonly accountId: Id | null
  readonly demoMode: boolean
}

/** Most answers have come by then, and nobody ends one by mistake. */
const CANCELLABLE_AFTER_MS = 10_000

/** The chat of one account in one workspace. When it goes away, so does its open question. */
export function useConversation({
  situation,
  latestTest,
  accountId,
  demoMode,
}: ConversationInputs) {
  const provider = useLocalAiProvider(demoMode)
  const [messages, setMessages] = useState<readonly AssistantMessage[]>([WELCOME])
  const [error, setError] = useState('')
  const [knownProvider, setKnownProvider] = useState(provider)
  if (provider !== knownProvider) {
    setKnownProvider(provider)
    setError('')
  }
  const { running, run, cancel } = useExclusiveRun<'ask'>()
  const [isSlow, setSlow] = useState(false)
  useEffect(() => {
    if (!running) return
    const timer = setTimeout(() => setSlow(true), CANCELLABLE_AFTER_MS)
    return () => {
      clearTimeout(timer)
      setSlow(false)
    }
  }, [running])
  const append = (message: AssistantMessage) => setMessages((earlier) => [...earlier, message])

  const awaitAnswer = (ask: (signal: AbortSignal) => Promise<AssistantMessage>) =>
    run('ask', async (signal) => {
      try {
        const answer = await ask(signal)
        if (!signal.aborted) append(answer)
      } catch (failure) {
        if (signal.aborted && failure === signal.reason) return
        setError(desktopErrorMessage(failure) || 'AI 응답을 받지 못했습니다.')
      }
    })

  /** Ends the open question and gives back what was typed of it, as if it had not been sent. */
  function takeBack(): string {
    cancel()
    setMessages(messages.slice(0, -1))
    const asked = messages.at(-1)
    return asked && isTyped(asked) ? asked.content : ''
  }

  /** False when the question was not taken, and should stay where it was typed. */
  function send({ content, ...about }: UserQuestion): boolean {
    const text = content.trim()
    if (!text || running) return false
    const local = isTyped(about) ? buildLocalHowToAnswer(text, messages, situation) : null
    if (!local && !demoMode && !provider) {
      setError('AI 연동 메뉴에서 Codex 또는 Claude Code를 먼저 연결해 주세요.')
      return false
    }
    setError('')
    const asked: AssistantMessage = { role: 'user', content: text, ...about }
    append(asked)
    if (local) {
      append(local)
    } else if (provider && !demoMode) {
      const question = { asked, earlier: messages, situation, latestTest, accountId, provider }
      void awaitAnswer((signal) => askAgent(question, signal))
    } else {
      void awaitAnswer(() => answerInDemo(text, situation.availableMenus, latestTest !== null))
    }
    return true
  }

  const isBusy = running !== null
  return {
    provider,
    messages,
    isBusy,
    error,
    setError,
    send,
    // An effect resets `isSlow` only after the answer is shown, which is no question to take back.
    takeBack: isBusy && isSlow ? takeBack : null,
  }
}

/** The button for a failed test has a question of its own. */
function isTyped({ testedDocumentId }: Partial<UserQuestion>): boolean {
  return testedDocumentId === undefined
}
