import type { AppMenuId } from '../../../../contract/menus.ts'
import { pause } from '../../pause.ts'
import { matchDocumentInMessage } from '../documentNames.ts'
import { mentions } from '../words.ts'
import type { AssistantMessage } from './message.ts'
import { guessShortcuts } from './shortcuts.ts'

const THINKING_MS = 450
const DEMO_AI_SAMPLE_DOCUMENTS = [
  { id: 9501, title: '배포 현황 조회' },
  { id: 9502, title: '주문 동기화 작업 생성' },
]

/** A browser has no tool to ask: the demo shows what answers look like. */
export async function answerInDemo(
  question: string,
  availableMenus: readonly AppMenuId[],
  hasTest: boolean,
): Promise<AssistantMessage> {
  await pause(THINKING_MS)
  const asked = await matchDocumentInMessage(question, DEMO_AI_SAMPLE_DOCUMENTS)
  return {
    role: 'assistant',
    uiCopy: true,
    content: cannedText(question, hasTest),
    shortcuts: guessShortcuts(question, availableMenus, asked),
  }
}

function cannedText(question: string, hasTest: boolean): string {
  if (hasTest && /오류|에러|실패|분석|error|fail|analy[sz]/i.test(question)) {
    return '요청 값이나 서버 검증 과정에서 실패했을 가능성이 큽니다.\n\n### 먼저 확인할 점\n1. 응답 본문의 오류 코드와 메시지를 확인하세요.\n2. 필수 파라미터가 빠지지 않았는지 확인하세요.\n3. 인증 헤더가 올바른 환경의 값인지 확인하세요.'
  }
  const isAboutGit = mentions(
    question,
    /git|깃|저장소|repository/i,
    [/프로젝트/, /연결/],
    [/connect/i, /project/i],
  )
  return isAboutGit
    ? '새 프로젝트는 `관리 > Git 브랜치`에서 연결할 수 있습니다.\n\n### 연결 순서\n1. `저장소 연결`을 누릅니다.\n2. Git 저장소 URL을 입력하고 접근 권한을 승인합니다.\n3. 감시할 브랜치와 OpenAPI 파일 경로를 선택합니다.\n4. 새 문서를 만들지, 기존 문서에 이어서 연결할지 선택합니다.\n5. `연결하고 동기화`를 누릅니다.\n\n### 준비할 것\n- GitHub 또는 Bitbucket 저장소 주소\n- 저장소 안의 OpenAPI YAML·JSON 파일 경로'
    : '현재 워크스페이스의 문서명과 API 경로를 기준으로 답변합니다.\n\n### 변경이 필요한 경우\n- 먼저 변경 내용을 제안합니다.\n- 사용자가 확인해야 실제 문서에 반영됩니다.'
}
