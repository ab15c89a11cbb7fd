import type {
  LocalAiImportResult,
  LocalAiSourceHandle,
  LocalAiTaskPhase,
} from '../../../contract/ai.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { LocalAiProviderId } from '../../../contract/api/git.ts'
import type {
  ImportPreview,
  OpenApiCommitResult,
  OpenApiImportBody,
} from '../../../contract/api/imports.ts'
import { commitOpenApiImport, previewOpenApiImport } from '../../core/api/imports.ts'
import { desktopBridge } from '../../core/desktop.ts'
import { dispatchWorkspaceDocumentsUpdated } from '../../core/events/workspaceEvents.ts'
import { translate } from '../../core/language/translate.ts'
import { describeResult } from '../../model/interchange/formats/openApi.ts'
import { currentLocalAiAccountId, readLocalAiProvider } from '../agent/providerStore.ts'
import { createClientTaskId, runAgentTask } from '../agent/tasks.ts'

export interface AnalysisOrder {
  readonly source: LocalAiSourceHandle
  readonly provider: LocalAiProviderId
  readonly instruction: string
}

export interface Analysis {
  readonly result: LocalAiImportResult
  readonly preview: ImportPreview
  /** What was previewed is what gets stored. */
  readonly file: OpenApiImportBody
}

export interface Creation {
  readonly message: string
  /** Whoever may not write documents has got drafts. */
  readonly menu: 'docs' | 'drafts'
}

/** The way from a project folder to documents. */
export interface ImportSteps {
  /** Null when the user chose none. */
  readonly attach: () => Promise<LocalAiSourceHandle | null>
  readonly analyze: (
    order: AnalysisOrder,
    signal: AbortSignal,
    onPhase: (phase: LocalAiTaskPhase) => void,
  ) => Promise<Analysis>
  /** Refused when it would do anything else by now than the preview shows. */
  readonly create: (analysis: Analysis) => Promise<Creation>
  readonly previewAgain: (analysis: Analysis) => Promise<Analysis>
}

export function desktopImportSteps(userId: Id, workspaceId: Id): ImportSteps {
  return {
    async attach() {
      const bridge = desktopBridge()
      if (bridge?.selectLocalAiSource) return await bridge.selectLocalAiSource()
      throw new Error(
        translate(
          '프로젝트 첨부 기능을 사용하려면 Quorvane 데스크톱 앱을 완전히 종료한 뒤 다시 실행해 주세요.',
        ),
      )
    },

    async analyze({ source, provider, instruction }, signal, onPhase) {
      // Another window may have changed either since this page was drawn.
      if (currentLocalAiAccountId() !== userId || readLocalAiProvider() !== provider) {
        throw new Error(translate('현재 계정의 AI 연결을 다시 확인해 주세요.'))
      }
      const result = await runAgentTask(
        {
          workspaceId,
          taskId: createClientTaskId('source'),
          mode: 'source-import',
          provider,
          sourceId: source.id,
          additionalInstruction: instruction.trim(),
        },
        { signal, onPhase },
      )
      if (result.mode !== 'source-import') {
        throw new Error(translate('AI 분석 결과 형식이 올바르지 않습니다.'))
      }
      onPhase('validating')
      const fileName = `${source.name}.openapi.json`
      const file = { content: result.openApiJson, fileName, ownCode: true }
      return { result, file, preview: await previewOpenApiImport(workspaceId, file, signal) }
    },

    async create({ file, preview }) {
      const body = { ...file, expectedState: preview.state }
      const created = await commitOpenApiImport(workspaceId, body)
      dispatchWorkspaceDocumentsUpdated(workspaceId)
      return {
        message: describeCreation(created),
        menu: created.createdDraftIds.length > 0 ? 'drafts' : 'docs',
      }
    },

    previewAgain: async (analysis) => ({
      ...analysis,
      preview: await previewOpenApiImport(workspaceId, analysis.file),
    }),
  }
}

function describeCreation(result: OpenApiCommitResult): string {
  const { createdCategoryCount, createdDocumentCount, updatedDocumentCount, createdDraftIds } =
    result
  const isAllNew = createdDocumentCount > 0 && updatedDocumentCount + createdDraftIds.length === 0
  if (!isAllNew) return describeResult(result)
  return translate('카테고리 {0}개와 API 문서 {1}개를 만들었습니다.', {
    0: createdCategoryCount,
    1: createdDocumentCount,
  })
}
