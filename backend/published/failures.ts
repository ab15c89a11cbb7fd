import { failures } from '../base/errors.ts'

export const publishedFailure = failures({
  PUBLISHED_DOCUMENT_NOT_FOUND: [404, '배포 문서를 찾을 수 없습니다.', 'NOT_FOUND'],
})
