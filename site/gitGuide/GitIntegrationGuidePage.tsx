import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'

export function GitIntegrationGuidePage() {
  return (
    <SitePage header={<SiteHeader kind="topic" label="주요 메뉴" links={[]} />} footer={null}>
      <div className="qv-shell qv-section qv-heading">
        <h1>Git 연동 안내</h1>
      </div>
    </SitePage>
  )
}
