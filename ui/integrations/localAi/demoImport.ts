import type { LocalAiSourceHandle } from '../../../contract/ai.ts'
import type { ImportPreview } from '../../../contract/api/imports.ts'
import { translate } from '../../core/language/translate.ts'
import { pause } from '../pause.ts'
import type { Analysis, ImportSteps } from './importSteps.ts'

export const DEMO_SOURCE: LocalAiSourceHandle = {
  id: 'demo-source',
  name: 'commerce-api',
  kind: 'directory',
}

/** Shows the way, without a tool and without a change. */
export const DEMO_IMPORT_STEPS: ImportSteps = {
  attach: async () => DEMO_SOURCE,
  async analyze(_order, signal, onPhase) {
    onPhase('analyzing')
    await pause(900, signal)
    return demoAnalysis()
  },
  async create() {
    await pause(300)
    return {
      message:
        '데모에서는 반영 흐름만 보여줍니다. 실제 워크스페이스에서는 카테고리와 문서가 생성됩니다.',
      menu: 'docs',
    }
  },
  previewAgain: async (analysis) => analysis,
}

function demoAnalysis(): Analysis {
  const info = { title: translate('주문 서비스 API'), version: '1.0.0' }
  const openApiJson = JSON.stringify({ openapi: '3.0.3', info, paths: {} })
  const preview: ImportPreview = {
    detectedFormat: 'OpenAPI 3.0.3',
    documentTitle: info.title,
    version: info.version,
    serverUrl: 'https://api.example.com',
    totalOperationCount: 8,
    duplicateOperationCount: 0,
    unchangedDuplicateCount: 0,
    changedDuplicateCount: 0,
    conflictDuplicateCount: 0,
    categories: [
      { name: translate('주문'), operationCount: 4 },
      { name: translate('결제'), operationCount: 2 },
      { name: translate('배송'), operationCount: 2 },
    ].map((category) => ({ ...category, description: null, operations: [] })),
    uncategorizedOperations: [],
    warnings: [],
  }
  return {
    preview,
    file: { content: openApiJson, fileName: null },
    result: {
      mode: 'source-import',
      summary: translate('라우트와 DTO를 분석해 주문·결제·배송 카테고리의 API 8개를 찾았습니다.'),
      openApiJson,
      warnings: [translate('인증 헤더의 실제 값은 보안상 포함하지 않았습니다.')],
    },
  }
}
