import { translate } from '../../core/language/translate.ts'

const MESSAGES = {
  noDocuments: 'PDF로 내보낼 문서가 없습니다.',
  noPlatform: '브라우저 환경에서만 PDF를 만들 수 있습니다.',
  noContext: 'PDF 렌더링 컨텍스트를 만들지 못했습니다.',
  noImageData: 'PDF 이미지 데이터를 만들지 못했습니다.',
} as const

export type ReportFailure = keyof typeof MESSAGES

export function reportError(failure: ReportFailure): Error {
  return new Error(translate(MESSAGES[failure]))
}
