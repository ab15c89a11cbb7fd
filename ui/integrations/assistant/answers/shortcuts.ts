import type { AiNavigationShortcut, LocalAiChatResult } from '../../../../contract/ai.ts'
import type { Id } from '../../../../contract/api/common.ts'
import type { AppMenuId } from '../../../../contract/menus.ts'
import { translate } from '../../../core/language/translate.ts'
import type { NamedDocument } from '../documentNames.ts'
import type { DocumentEvidence } from '../evidence/documentEvidence.ts'
import { mentions, namedVersionNumbers, type Words } from '../words.ts'
import type { Shortcut } from './message.ts'

/** What an answer's shortcuts are checked against. */
interface Known {
  readonly question: string
  /** The document that the question names. */
  readonly asked: NamedDocument | null
  readonly availableMenus: readonly AppMenuId[]
  readonly documents: readonly NamedDocument[]
  readonly evidence: readonly DocumentEvidence[]
}

const MOST_SHORTCUTS = 3

const AI_SHORTCUT_DEFAULTS: Readonly<Record<AppMenuId, [label: string, description: string]>> = {
  dashboard: ['대시보드 열기', '전체 작업 현황을 확인합니다.'],
  docs: ['API 문서 열기', '문서 목록에서 다시 찾습니다.'],
  drafts: ['변경안 열기', '작성 중인 변경 내용을 확인합니다.'],
  'review-center': ['변경 검토 열기', '검토 대기 중인 변경을 확인합니다.'],
  'endpoint-test': ['API 테스트로 이동', '요청을 실행하고 오류를 확인합니다.'],
  'ai-integration': ['AI 연동 열기', '로컬 AI 연결과 코드 분석을 설정합니다.'],
  'git-integration': ['Git 브랜치로 이동', '저장소와 자동 문서화를 연결합니다.'],
  shared: ['배포 문서 열기', '배포된 문서를 확인합니다.'],
  'received-shared': ['받은 문서 열기', '외부에서 받은 문서를 확인합니다.'],
  'share-management': ['공유 현황 열기', '공유 링크와 전달 상태를 확인합니다.'],
  settings: ['설정 열기', '워크스페이스 설정을 확인합니다.'],
}

/** The first that fits decides. */
const GUESSES: readonly [AppMenuId, ...Words[]][] = [
  ['git-integration', /\bgit|깃|저장소|브랜치/i],
  ['endpoint-test', /테스트|오류|에러|실패|\btest|error|fail/i],
  ['ai-integration', /\bai\b|코덱스|클로드/i, [/코드/, /문서/]],
  ['shared', /배포|공유|publish|shar/i],
  ['docs', /문서|api|찾|어디|document|docs|find|where/i],
]

/** The tool's shortcuts, as far as they lead to something that the user has. */
export function resolveShortcuts(
  answer: Pick<LocalAiChatResult, 'message' | 'shortcuts'>,
  known: Known,
): Shortcut[] {
  const { question, asked, availableMenus, evidence } = known
  const shortcuts = answer.shortcuts
    .filter(({ target }) => availableMenus.includes(target))
    .map((shortcut) => resolveShortcut(shortcut, known))
  if (availableMenus.includes('docs') && !shortcuts.some(({ document }) => document?.versionId)) {
    const [named] = namedVersionNumbers(answer.message)
    const version = evidence[0]?.versions.find(({ versionNumber }) => versionNumber === named)
    const toVersion = versionShortcut(evidence[0], version?.versionId)
    if (toVersion) shortcuts.unshift(toVersion)
  }
  return shortcuts.length > 0
    ? shortcuts.slice(0, MOST_SHORTCUTS)
    : guessShortcuts(question, availableMenus, asked)
}

export function guessShortcuts(
  question: string,
  availableMenus: readonly AppMenuId[],
  asked: NamedDocument | null,
): Shortcut[] {
  const target = GUESSES.find(([, ...words]) => mentions(question, ...words))?.[0]
  if (!target || !availableMenus.includes(target)) return []
  return [target === 'docs' && asked ? documentShortcut(asked) : menuShortcut(target)]
}

function resolveShortcut(
  { target, label, description, documentId, versionId }: AiNavigationShortcut,
  { asked, documents, evidence }: Known,
): Shortcut {
  const document =
    target === 'docs' &&
    (documentId === null ? asked : documents.find(({ id }) => id === documentId))
  if (!document) return menuShortcut(target, label, description)
  const inspected = evidence.find((entry) => entry.documentId === document.id)
  return versionShortcut(inspected, versionId) ?? documentShortcut(document)
}

function versionShortcut(evidence?: DocumentEvidence, wanted?: Id | null): Shortcut | null {
  const version = evidence?.versions.find(({ versionId }) => versionId === wanted)
  if (!evidence || !version) return null
  return {
    target: 'docs',
    label: translate('‘{0}’ v{1} 버전 보기', { 0: evidence.title, 1: version.versionNumber }),
    description: translate('문서로 이동해 해당 버전과 이전 버전의 변경 내용을 확인합니다.'),
    document: { id: evidence.documentId, title: evidence.title, versionId: version.versionId },
  }
}

function documentShortcut({ id, title }: NamedDocument): Shortcut {
  return {
    target: 'docs',
    label: translate('‘{0}’ 열기', { 0: title }),
    description: translate('찾은 API 문서를 바로 엽니다.'),
    document: { id, title },
  }
}

function menuShortcut(target: AppMenuId, label = '', description = ''): Shortcut {
  const [defaultLabel, defaultDescription] = AI_SHORTCUT_DEFAULTS[target]
  return {
    target,
    label: label.trim() || translate(defaultLabel),
    description: description.trim() || translate(defaultDescription),
  }
}
