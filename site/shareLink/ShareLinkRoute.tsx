import { useLayoutEffect } from 'react'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import { NOINDEX_ROBOTS, type PageHead } from '../head/pageHead.ts'
import { setPageHead } from '../head/setPageHead.ts'
import { LinkFailure } from './LinkNotices.tsx'
import { PublicShareLinkPage } from './PublicShareLinkPage.tsx'

const VIEWER_HEAD: PageHead = {
  title: '공개 문서 뷰어 | Quorvane',
  description:
    'Quorvane 공개 문서 뷰어입니다. 외부 공유 링크는 검색엔진에 노출되지 않도록 보호됩니다.',
  robots: NOINDEX_ROBOTS,
}

/** Keeps crawlers away from the first moment. Another token starts afresh. */
export function ShareLinkRoute({ token }: { readonly token: string | null }) {
  // biome-ignore lint/correctness/useExhaustiveDependencies: no link keeps the head of another
  useLayoutEffect(() => setPageHead(VIEWER_HEAD), [token])
  return token === null ? <CutLink /> : <PublicShareLinkPage key={token} token={token} />
}

function CutLink() {
  const t = useTranslator()
  return (
    <LinkFailure
      message={t('링크 주소의 일부가 빠졌습니다. 공유자에게 받은 주소를 끝까지 복사해 주세요.')}
    />
  )
}
