import { ChevronRight, FolderCode, Sparkles, X } from 'lucide-react'
import { useRef, useState } from 'react'
import { AnimatedCollapse } from '../../core/components/AnimatedCollapse.tsx'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Spinner } from '../../core/components/Spinner.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { Steps } from '../../core/components/Steps.tsx'
import { TextAreaField } from '../../core/components/TextField.tsx'
import { useAskedFirst, useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { Kicker } from '../../core/layout/Kicker.tsx'
import { CONTROL_NAMES } from '../../core/menus/controlNames.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { roleAtLeastWorker } from '../../core/workspaces/roles.ts'
import { AnalysisProgress } from '../agent/AnalysisProgress.tsx'
import { AnalysisPreview } from './AnalysisPreview.tsx'
import type { ShownPhase, SourceImport, Stage } from './useSourceImport.ts'
import './SourceImportCard.css'

const LONG_WAIT_SECONDS = 30

const HEADLINES: Readonly<Record<ShownPhase, string>> = {
  'checking-source': '프로젝트의 API 소스를 확인하고 있어요',
  analyzing: '코드와 API 구조를 분석하고 있어요',
  validating: 'API 문서를 검증하고 미리보기를 만들고 있어요',
  cancelling: '분석을 취소하고 있어요',
}

const STEP_OF: Readonly<Record<Stage['name'], number>> = {
  idle: 1,
  analyzing: 1,
  previewed: 2,
  creating: 2,
  created: 3,
}

interface SourceImportCardProps {
  readonly sourceImport: SourceImport
  readonly hasAgent: boolean
  /** False in a browser, which can't reach a folder. */
  readonly isAvailable: boolean
}

export function SourceImportCard({ sourceImport, hasAgent, isAvailable }: SourceImportCardProps) {
  const t = useTranslator()
  const { workspace } = useScreenContext()
  const { source, stage } = sourceImport
  const [instruction, setInstruction] = useState('')
  const analyzeButton = useRef<HTMLButtonElement>(null)
  const isRunning = stage.name === 'analyzing'
  const isCreating = stage.name === 'creating'
  useUnsaved(stage.name === 'idle' && instruction.trim() !== '', 'workspace')
  // The window may end an analysis, which can be begun again.
  useAskedFirst(stage.name !== 'idle' && stage.name !== 'created', 'workspace')
  // Said now, and not when minutes of analysis can't be stored.
  const mayCreate = roleAtLeastWorker(workspace.currentUserRole)
  const obstacle = mayCreate
    ? !hasAgent &&
      t('먼저 아래에서 로그인된 Codex 또는 Claude Code를 기본 에이전트로 연결해 주세요.')
    : t('이 작업을 수행할 권한이 없습니다.')
  const folderHint = source
    ? t('다른 프로젝트로 바꾸려면 다시 선택하세요.')
    : t('소스 전체를 압축하지 않고 폴더에서 직접 읽습니다.')

  return (
    <section className="ai-import" aria-busy={isRunning}>
      <header>
        <div>
          <Kicker>Code to API Docs</Kicker>
          <h2>{t('프로젝트 코드에서 API 문서 만들기')}</h2>
          <p className="ai-import-hint">
            {t(
              '기존 OpenAPI 문서가 있어도 실제 코드를 분석하고 대조해 API 문서 미리보기를 만듭니다.',
            )}
          </p>
        </div>
        <Steps
          labels={[t('첨부'), t('분석'), t('검토 후 반영')]}
          current={source ? STEP_OF[stage.name] : 0}
        />
      </header>
      <div className="ai-import-controls">
        <button
          type="button"
          className="ai-import-folder"
          disabled={isRunning || isCreating || !isAvailable}
          onClick={sourceImport.attachProjectFolder}
        >
          <FolderCode />
          <span>
            <b>{source?.name ?? t(CONTROL_NAMES.attachProject)}</b>
            <small>
              {isRunning ? t('분석 중에는 프로젝트를 변경할 수 없습니다.') : folderHint}
            </small>
          </span>
        </button>
        <Button
          ref={analyzeButton}
          kind={'analysis' in stage ? 'default' : 'primary'}
          size="md"
          busy={isRunning}
          disabled={!source || isCreating || obstacle !== false}
          onClick={() => sourceImport.analyseProject(instruction)}
        >
          {isRunning ? <Spinner /> : <Sparkles />}
          {isRunning ? t('문서 준비 중…') : t(CONTROL_NAMES.draftWithAi)}
        </Button>
        {isRunning && (
          <Button
            size="md"
            icon={X}
            busy={stage.phase === 'cancelling'}
            busyText={t('취소 중…')}
            nextFocus={analyzeButton}
            // It appears under the pointer, where a double click has just begun the analysis.
            onClick={({ detail }) => detail < 2 && sourceImport.cancelAnalysis()}
          >
            {t('분석 취소')}
          </Button>
        )}
      </div>
      {isRunning && (
        <AnalysisProgress
          label={t('코드 분석 진행 상태')}
          headline={t(HEADLINES[stage.phase])}
          note={(seconds) =>
            seconds >= LONG_WAIT_SECONDS && stage.phase === 'analyzing'
              ? t(
                  'AI 분석 결과를 기다리고 있습니다. 프로젝트 규모와 AI 응답 속도에 따라 시간이 더 걸릴 수 있어요.',
                )
              : t('문서 미리보기가 준비되면 로딩이 끝납니다.')
          }
        />
      )}
      {obstacle && <p className="ai-import-hint">{obstacle}</p>}
      <Instruction value={instruction} onChange={setInstruction} disabled={isRunning} />
      <StatusLine>
        {stage.name === 'previewed' &&
          t('분석이 끝났습니다. 아래 카테고리와 API 문서를 확인한 뒤 반영해 주세요.')}
      </StatusLine>
      {'analysis' in stage && (
        <AnalysisPreview stage={stage} onCreate={() => sourceImport.commitImport(stage.analysis)} />
      )}
    </section>
  )
}

interface InstructionProps {
  readonly value: string
  readonly onChange: (value: string) => void
  readonly disabled: boolean
}

function Instruction(field: InstructionProps) {
  const t = useTranslator()
  const [isOpen, setOpen] = useState(false)
  return (
    <div className="ai-import-instruction">
      <button
        type="button"
        aria-expanded={isOpen}
        disabled={field.disabled}
        onClick={() => setOpen(!isOpen)}
      >
        <ChevronRight className="ui-disclosure-icon" data-open={isOpen} />
        {t('추가 지시사항')}
        <Badge tone="outline">{t('선택')}</Badge>
      </button>
      <AnimatedCollapse open={isOpen}>
        <TextAreaField
          {...field}
          className="ai-import-instruction-text"
          label={t('추가 지시사항')}
          hideLabel
          placeholder={t(
            '예: 내부 관리자 API는 제외하고, 결제 API는 ‘결제 / 정산’ 카테고리로 나눠줘',
          )}
          hint={t(
            '프롬프트를 몰라도 사용할 수 있습니다. 기본 분석 규칙은 항상 적용되고, 여기에는 프로젝트별 예외만 적으면 됩니다.',
          )}
        />
      </AnimatedCollapse>
    </div>
  )
}
