import type { WorkspaceRole } from '../../../contract/api/workspaces.ts'
import { translatedTexts } from '../language/translatedTexts.ts'

/** What each role is for. */
export const ROLE_DESCRIPTIONS = translatedTexts<WorkspaceRole>({
  VIEWER: '문서를 조회하고 공유 결과를 확인하는 읽기 중심 권한입니다.',
  WORKER: '초안 작성과 작업 메뉴 접근이 가능한 기본 실무 권한입니다.',
  EDITOR: '검토 센터와 승인 흐름까지 맡는 편집 권한입니다.',
  ADMIN: '멤버 초대와 설정 변경까지 관리하는 운영 권한입니다.',
})
