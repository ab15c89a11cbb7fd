import { failures } from '../base/errors.ts'

export const endpointTestFailure = failures({
  METHOD: [400, '지원하지 않는 요청 메서드입니다.', 'VALIDATION_FAILED'],
  URL: [400, 'HTTP 또는 HTTPS 주소를 입력해 주세요.', 'VALIDATION_FAILED'],
  HEADERS: [400, '요청 헤더가 올바르지 않습니다.', 'VALIDATION_FAILED'],
  HEADER: [400, '요청 헤더 형식이 올바르지 않습니다.', 'VALIDATION_FAILED'],
  RESERVED_HEADER: [400, '{0} 헤더는 앱에서 직접 설정할 수 없습니다.', 'VALIDATION_FAILED'],
  BODY: [400, '요청 본문은 10MB 이하의 텍스트여야 합니다.', 'VALIDATION_FAILED'],
  PRIVATE_ADDRESS: [400, '서버에서 접근할 수 없는 주소입니다.', 'VALIDATION_FAILED'],
  TOO_MANY: [
    429,
    '실행 중인 요청이 너무 많습니다. 잠시 후 다시 시도해 주세요.',
    'TOO_MANY_REQUESTS',
  ],
  SCHEME: [
    502,
    'http://와 https:// 중 서버가 쓰는 쪽으로 주소를 바꿔 주세요. ({0})',
    'SERVER_ERROR',
  ],
  CERTIFICATE: [502, '서버의 인증서를 신뢰할 수 없습니다. ({0})', 'SERVER_ERROR'],
  REFUSED: [502, '이 주소와 포트에서 연결을 받는 서버가 없습니다. ({0})', 'SERVER_ERROR'],
  UNKNOWN_NAME: [502, '서버 이름을 찾을 수 없습니다. ({0})', 'SERVER_ERROR'],
  TOO_SLOW: [504, '서버가 제때 응답하지 않았습니다. ({0})', 'SERVER_ERROR'],
  CUT_OFF: [502, '서버가 응답을 마치기 전에 연결을 끊었습니다. ({0})', 'SERVER_ERROR'],
  FAILED: [502, 'API 요청에 실패했습니다. ({0})', 'SERVER_ERROR'],
  ANSWER_TOO_LARGE: [502, '응답 본문이 10MB 제한을 초과했습니다.', 'SERVER_ERROR'],
  TIMEOUT: [504, 'API 요청 시간이 30초를 초과했습니다.', 'SERVER_ERROR'],
})
