import { failures } from '../base/errors.ts'

export const importFailure = failures({
  OPENAPI_EMPTY: [400, 'OpenAPI 문서를 붙여넣거나 파일 또는 URL을 입력해 주세요.', 'IMPORT_EMPTY'],
  POSTMAN_EMPTY: [400, 'Postman 컬렉션 JSON을 붙여넣거나 파일을 선택해 주세요.', 'IMPORT_EMPTY'],
  NOT_OPENAPI: [400, 'OpenAPI 3.x 또는 Swagger 2.0 문서가 아닙니다.', 'IMPORT_INVALID'],
  NOT_POSTMAN: [400, 'Postman Collection v2 JSON이 아닙니다.', 'IMPORT_INVALID'],
  UNREADABLE_LINE: [400, '문서를 해석하지 못했습니다. ({0}행)', 'IMPORT_INVALID'],
  REPEATED_KEY: [
    400,
    '문서를 해석하지 못했습니다. 같은 키가 두 번째로 나옵니다. ({0}행)',
    'IMPORT_INVALID',
  ],
  IMPORT_TOO_MANY: [400, 'API가 5,000개를 넘는 문서는 한 번에 가져올 수 없습니다.'],
  IMPORT_CHANGED: [409, '가져올 내용이 변경되었습니다. 다시 확인해 주세요.'],
  IMPORT_URL_FAILED: [400, 'URL에서 문서를 불러오지 못했습니다. 주소와 공개 여부를 확인해 주세요.'],
})
