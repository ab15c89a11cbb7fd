import type { PdfReportKind } from '../request.ts'

interface ReportTexts {
  /** The same in both languages. */
  readonly kindLine: string
  readonly footerTagline: string
  readonly coverTagline: string
  /** Below a customer's name on the cover. */
  readonly sharedAs: string
  /** Follows the product's name. */
  readonly invitation: string
}

/** How each kind of report speaks of itself, in Korean source texts. */
export const REPORT_TEXTS: Readonly<Record<PdfReportKind, ReportTexts>> = {
  API: {
    kindLine: 'PUBLISHED API SPECIFICATION',
    footerTagline: 'API 문서 공유 · 명세서 관리',
    coverTagline: 'API 문서 공유 · 명세서 관리',
    sharedAs: '외부 공유 API 문서',
    invitation:
      '에 가입하면 무료 문서 뷰어에서 API 문서를 더 편리하고 읽기 좋게 확인할 수 있습니다.',
  },
  TEXT: {
    kindLine: 'PUBLISHED DOCUMENT',
    footerTagline: '문서 공유 · 명세 관리',
    coverTagline: '일반 문서 공유 · 문서 관리',
    sharedAs: '외부 공유 문서',
    invitation:
      '에 가입하면 무료 문서 뷰어에서 공유 문서를 더 편리하고 읽기 좋게 확인할 수 있습니다.',
  },
  INTERFACE: {
    kindLine: 'PUBLISHED INTERFACE SPECIFICATION',
    footerTagline: '인터페이스 명세 공유 · 연동 규격 관리',
    coverTagline: '인터페이스 명세 공유 · 연동 규격 관리',
    sharedAs: '외부 공유 인터페이스 명세',
    invitation:
      '에 가입하면 무료 문서 뷰어에서 인터페이스 명세를 더 편리하고 읽기 좋게 확인할 수 있습니다.',
  },
  MIXED: {
    kindLine: 'PUBLISHED DOCUMENT COLLECTION',
    footerTagline: '문서 공유 · 명세 관리',
    coverTagline: 'API 문서 공유 · 명세서 관리',
    sharedAs: '외부 공유 API 문서',
    invitation:
      '에 가입하면 무료 문서 뷰어에서 공유 문서를 더 편리하고 읽기 좋게 확인할 수 있습니다.',
  },
}
