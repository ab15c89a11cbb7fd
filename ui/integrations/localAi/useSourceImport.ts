import { useState } from 'react'
import type { LocalAiClientStatus, LocalAiTaskPhase } from '../../../contract/ai.ts'
import { isOtherImport } from '../../core/api/imports.ts'
import { errorText } from '../../core/errorText.ts'
import { isApiReadCancelled } from '../../core/http/apiError.ts'
import { trackRequest } from '../../core/http/requestActivity.ts'
import { translate } from '../../core/language/translate.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../core/message.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useExclusiveRun } from '../../core/state/useExclusiveRun.ts'
import { describeLocalAiBridgeError } from '../agent/bridgeErrors.ts'
import { useLocalAiAccountId } from '../agent/providerStore.ts'
import { DEMO_IMPORT_STEPS, DEMO_SOURCE } from './demoImport.ts'
import { type Analysis, type Creation, desktopImportSteps } from './importSteps.ts'

/** In their order: a late report never turns the page back. */
const PHASES = ['checking-source', 'analyzing', 'validating', 'cancelling'] as const

export type ShownPhase = LocalAiTaskPhase | 'cancelling'

export type Stage =
  | { readonly name: 'idle' }
  | { readonly name: 'analyzing'; readonly phase: ShownPhase }
  | { readonly name: 'previewed' | 'creating'; readonly analysis: Analysis }
  | { readonly name: 'created'; readonly analysis: Analysis; readonly menu: Creation['menu'] }

const IDLE: Stage = { name: 'idle' }

const WAITING_NOTICE = {
  label: 'API 문서를 준비하고 있어요',
  detail: '분석과 문서 미리보기가 끝날 때까지 기다려 주세요.',
}

export type SourceImport = ReturnType<typeof useSourceImport>

/** Attach, analyse, review, create. An analysis ends with the page or the session, also on the host. */
export function useSourceImport(
  agent: LocalAiClientStatus | null,
  report: (message: Message) => void,
) {
  const { user, workspace } = useScreenContext()
  const steps = user.demoMode ? DEMO_IMPORT_STEPS : desktopImportSteps(user.id, workspace.id)
  const [source, setSource] = useState(user.demoMode ? DEMO_SOURCE : null)
  const [stage, setStage] = useState<Stage>(IDLE)
  const analyses = useExclusiveRun<'analysis'>(useLocalAiAccountId())
  return { source, stage, attachProjectFolder, analyseProject, cancelAnalysis, commitImport }

  async function attachProjectFolder(): Promise<void> {
    try {
      const chosen = await steps.attach()
      if (!chosen) return
      setSource(chosen)
      setStage(IDLE)
      report(muted(translate('{0} 프로젝트를 첨부했습니다.', { 0: chosen.name })))
    } catch (error) {
      report(failed(describeLocalAiBridgeError(error)))
    }
  }

  async function analyseProject(instruction: string): Promise<void> {
    if (!source || !agent) return
    const order = { source, provider: agent.id, instruction }
    setStage({ name: 'analyzing', phase: 'checking-source' })
    report(NO_MESSAGE)
    await analyses.run('analysis', async (signal) => {
      try {
        const analysis = await trackRequest(
          () => steps.analyze(order, signal, advance),
          WAITING_NOTICE,
        )
        if (signal.aborted) throw signal.reason
        setStage({ name: 'previewed', analysis })
      } catch (error) {
        setStage(IDLE)
        report(
          signal.aborted && isApiReadCancelled(error)
            ? muted(
                '코드 분석을 취소했습니다. 프로젝트나 추가 지시사항을 변경한 뒤 다시 시작할 수 있습니다.',
              )
            : failed(describeLocalAiBridgeError(error)),
        )
      }
    })
  }

  function advance(phase: ShownPhase): void {
    setStage((last) =>
      last.name === 'analyzing' && PHASES.indexOf(phase) > PHASES.indexOf(last.phase)
        ? { ...last, phase }
        : last,
    )
  }

  function cancelAnalysis(): void {
    advance('cancelling')
    analyses.cancel()
  }

  async function commitImport(analysis: Analysis): Promise<void> {
    setStage({ name: 'creating', analysis })
    report(NO_MESSAGE)
    try {
      const { message, menu } = await steps.create(analysis)
      setStage({ name: 'created', analysis, menu })
      report(muted(message))
    } catch (error) {
      const now = isOtherImport(error)
        ? await steps.previewAgain(analysis).catch(() => analysis)
        : analysis
      setStage({ name: 'previewed', analysis: now })
      report(failed(errorText(error, 'AI 문서를 워크스페이스에 반영하지 못했습니다.')))
    }
  }
}
