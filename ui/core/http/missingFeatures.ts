import type { MissingFeatures } from './errorBody.ts'

const NO_RECEIVED = '받은 문서 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.'
const NO_SHARES = '외부 공유 관리 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.'
const NO_LINKS =
  '외부 공개 링크 관리 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.'
const NO_LINK_DETAIL =
  '외부 공개 링크 상세 관리 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.'
const NO_POSTMAN =
  'Postman 가져오기 기능을 찾지 못했습니다. 백엔드를 최신 코드로 다시 실행해 주세요.'

/** What an older backend may lack of the signed-in application. */
export const MISSING_FEATURES: MissingFeatures = {
  'GET /api/received-shared-documents': NO_RECEIVED,
  'GET /api/received-shared-documents/requests': NO_RECEIVED,
  'GET /api/received-shared-documents/requests/count': NO_RECEIVED,
  'POST /api/received-shared-documents/requests/accept': NO_RECEIVED,
  'POST /api/received-shared-documents/requests/decline': NO_RECEIVED,
  'GET /api/received-shared-documents/category-preview': NO_RECEIVED,
  'GET /api/received-shared-documents/:publishedDocumentId': NO_RECEIVED,
  'GET /api/received-shared-documents/:publishedDocumentId/version-comparison': NO_RECEIVED,
  'POST /api/received-shared-documents/:publishedDocumentId/seen': NO_RECEIVED,
  'GET /api/workspaces/:workspaceId/shared-documents/shares': NO_SHARES,
  'POST /api/workspaces/:workspaceId/shared-documents/shares': NO_SHARES,
  'GET /api/workspaces/:workspaceId/public-links': NO_LINKS,
  'POST /api/workspaces/:workspaceId/public-links': NO_LINKS,
  'GET /api/workspaces/:workspaceId/public-links/:linkId': NO_LINK_DETAIL,
  'POST /api/workspaces/:workspaceId/imports/postman/preview': NO_POSTMAN,
  'POST /api/workspaces/:workspaceId/imports/postman/commit': NO_POSTMAN,
}
