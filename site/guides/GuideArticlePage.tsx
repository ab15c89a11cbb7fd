import type { GuideArticleId } from '../../ui/core/routes/paths.ts'
import { GUIDE_ARTICLES_BY_ID } from '../content/guides/index.ts'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'

export function GuideArticlePage({ id }: { readonly id: GuideArticleId }) {
  return (
    <SitePage header={<SiteHeader kind="topic" label="주요 메뉴" links={[]} />} footer={null}>
      <div className="qv-shell qv-section qv-heading">
        <h1>{GUIDE_ARTICLES_BY_ID[id].title}</h1>
      </div>
    </SitePage>
  )
}
