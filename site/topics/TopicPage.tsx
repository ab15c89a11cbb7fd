import type { TopicPageId } from '../../ui/core/routes/paths.ts'
import { LANDING_PAGES_BY_ID } from '../content/topics/index.ts'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import type { DemoStart } from '../loadPage.tsx'

export function TopicPage({
  id,
  onDemoStart,
}: {
  readonly id: TopicPageId
  readonly onDemoStart: DemoStart
}) {
  return (
    <SitePage header={<SiteHeader kind="topic" label="주요 메뉴" links={[]} />} footer={null}>
      <div className="qv-shell qv-section qv-heading">
        <h1>{LANDING_PAGES_BY_ID[id].heroTitle}</h1>
        <button type="button" className="qv-button" onClick={() => void onDemoStart()}>
          데모 보기
        </button>
      </div>
    </SitePage>
  )
}
