import { PlaceholderPage } from '../ui/core/components/PlaceholderPage.tsx'
import { translate } from '../ui/core/language/translate.ts'

/** The pages that look the same to everybody, signed in or not. */
export type PublicPageKind =
  | 'public-link'
  | 'legal'
  | 'security'
  | 'git-guide'
  | 'guide'
  | 'topic'
  | 'developer-tools'
  | 'json-formatter'
  | 'sql-formatter'
  | 'demo-boot'

export function PublicPage({ kind }: { readonly kind: PublicPageKind }) {
  return <PlaceholderPage name={nameOf(kind)} />
}

function nameOf(kind: PublicPageKind): string {
  switch (kind) {
    case 'public-link':
      return translate('공개 문서')
    case 'legal':
      return translate('정책 문서')
    case 'security':
      return translate('보안 안내')
    case 'git-guide':
      return translate('Git 연동 안내')
    case 'guide':
      return translate('개발자 가이드')
    case 'topic':
      return translate('기능 소개')
    case 'developer-tools':
      return translate('개발 도구')
    case 'json-formatter':
      return 'JSON Formatter'
    case 'sql-formatter':
      return 'SQL Formatter'
    case 'demo-boot':
      return translate('데모 버전으로 바로 연결하고 있습니다')
  }
}
