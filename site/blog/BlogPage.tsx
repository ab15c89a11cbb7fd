import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'

export function BlogPage({ slug }: { readonly slug: string | null }) {
  return (
    <SitePage header={<SiteHeader kind="topic" label="주요 메뉴" links={[]} />} footer={null}>
      <div className="qv-shell qv-section qv-heading">
        <h1>{slug ? '글을 찾을 수 없습니다.' : '블로그'}</h1>
      </div>
    </SitePage>
  )
}
