import { Button } from '../ui/core/components/Button.tsx'
import { PlaceholderPage } from '../ui/core/components/PlaceholderPage.tsx'
import { translate } from '../ui/core/language/translate.ts'
import { useAppLanguage } from '../ui/core/language/useAppLanguage.ts'
import { pushLocation } from '../ui/core/routes/history.ts'
import { DEMO_PATH } from '../ui/core/routes/paths.ts'
import type { PublicPageKind } from './publicPages.ts'
import { ShareLinkRoute } from './shareLink/ShareLinkRoute.tsx'

interface PublicPageProps {
  readonly kind: PublicPageKind
  /** Of the link that the location names. */
  readonly linkToken?: string | null
}

export function PublicPage({ kind, linkToken }: PublicPageProps) {
  useAppLanguage()
  if (kind === 'public-link') return linkToken ? <ShareLinkRoute token={linkToken} /> : null
  return (
    <PlaceholderPage name={nameOf(kind)}>
      {kind === 'home' && (
        <Button kind="primary" size="lg" block onClick={startWebDemo}>
          {translate('데모 보기')}
        </Button>
      )}
    </PlaceholderPage>
  )
}

function startWebDemo(): void {
  pushLocation(`${DEMO_PATH}#share-management`)
}

function nameOf(kind: Exclude<PublicPageKind, 'public-link'>): string {
  switch (kind) {
    case 'home':
      return translate('홈')
    case 'blog':
      return translate('블로그')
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
