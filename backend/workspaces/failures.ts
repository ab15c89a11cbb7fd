import { failures } from '../base/errors.ts'

export const workspaceFailure = failures({
  PERSONAL_WORKSPACE: [400, '개인 워크스페이스는 초대 없이 단독으로 사용합니다.'],
  NO_DOMAIN_REQUEST: [409, '진행 중인 도메인 요청이 없습니다.'],
  LAST_ADMIN: [409, '마지막 관리자는 바로 나갈 수 없습니다. 다른 관리자를 먼저 남겨 주세요.'],
  OWN_MEMBERSHIP: [400, '본인의 권한이나 참여 상태는 여기서 변경할 수 없습니다.'],
  MEMBER_NOT_FOUND: [404, '멤버를 찾을 수 없습니다.'],
  ALREADY_MEMBER: [409, '이미 참여 중인 멤버입니다.'],
  INVITATION_NOT_FOUND: [404, '초대를 찾을 수 없습니다.'],
  INVITATION_CLOSED: [409, '이미 처리되었거나 취소된 초대입니다.'],
  INVITATION_LINK_CLOSED: [410, '이미 처리되었거나 취소된 초대입니다.', 'INVITATION_CLOSED'],
  INVITATION_EXPIRED: [410, '만료된 초대입니다. 관리자에게 다시 초대를 요청해 주세요.'],
  INVITATION_EMAIL_MISMATCH: [403, '초대받은 이메일 계정으로 로그인해 주세요.'],
  PERMISSION_TARGET_NOT_FOUND: [404, '권한 대상을 찾을 수 없습니다.'],
})
