import type { AiChatTurn } from '../../../../contract/ai.ts'
import { translate } from '../../../core/language/translate.ts'
import { CONTROL_NAMES } from '../../../core/menus/controlNames.ts'
import type { Situation } from '../evidence/investigation.ts'
import {
  isCreateApiDocumentRequest,
  isTitleFollowUp,
  requestedDocumentTitle,
} from './createRequest.ts'
import type { AssistantMessage } from './message.ts'

export const WELCOME: AssistantMessage = {
  role: 'assistant',
  uiCopy: true,
  content:
    '문서의 변경·검수·배포 이력과 현재 화면의 작업 상태를 확인해 답변합니다. API 오류가 생긴 부분이나 담당자·처리 시점을 물어보세요.',
}

/** How to create a document: an answer that needs no tool. Null for every other question. */
export function buildLocalHowToAnswer(
  message: string,
  history: readonly AiChatTurn[],
  { workspace, availableMenus }: Pick<Situation, 'workspace' | 'availableMenus'>,
): AssistantMessage | null {
  if (!availableMenus.includes('docs')) return null
  const previous = history.findLast(({ role }) => role === 'user')?.content ?? ''
  const followsUp = isTitleFollowUp(message) && isCreateApiDocumentRequest(previous)
  if (!followsUp && !isCreateApiDocumentRequest(message)) return null

  const isTeam = workspace.scope === 'TEAM'
  const createNew = { 0: translate(CONTROL_NAMES.createNew) }
  const addDocument = { 0: translate(CONTROL_NAMES.addUncategorizedDocument) }
  const lines = [
    translate('새 API 문서는 **API 문서** 화면에서 다음 순서로 만들면 됩니다.'),
    '',
    translate('1. 왼쪽 **API 문서** 메뉴를 엽니다.'),
    translate('2. 문서 목록 아래 **{0}**를 누릅니다.', createNew),
    translate('3. **{0}**를 선택합니다.', addDocument),
    translate('4. 문서 유형에서 **API 명세**를 선택합니다.'),
    titleStep(isTeam, requestedDocumentTitle(message)),
    translate('6. **저장**을 누릅니다.'),
  ]
  if (isTeam) {
    lines.push(
      '',
      translate(
        '팀 워크스페이스에서는 저장한 초안을 변경 검토에서 승인하면 공식 문서에 반영됩니다.',
      ),
    )
  }
  return {
    role: 'assistant',
    content: lines.join('\n'),
    shortcuts: [
      {
        target: 'docs',
        label: translate('API 문서에서 새로 만들기'),
        description: translate('문서 목록 아래 ‘{0}’에서 시작합니다.', createNew),
      },
    ],
  }
}

function titleStep(isTeam: boolean, title: string): string {
  if (title) {
    const step = isTeam
      ? '5. 변경안에 열린 새 문서 초안의 **문서 제목**에 ‘{0}’을(를) 입력하고, HTTP 메서드·요청 URL과 필요한 내용을 작성합니다.'
      : '5. 상단의 **문서 제목**에 ‘{0}’을(를) 입력하고, HTTP 메서드·요청 URL과 필요한 내용을 작성합니다.'
    return translate(step, { 0: title })
  }
  return translate(
    isTeam
      ? '5. 변경안에 열린 새 문서 초안의 **문서 제목**을 입력하고, HTTP 메서드·요청 URL과 필요한 내용을 작성합니다.'
      : '5. 상단의 **문서 제목**을 입력하고, HTTP 메서드·요청 URL과 필요한 내용을 작성합니다.',
  )
}
