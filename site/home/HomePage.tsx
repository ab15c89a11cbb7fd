import type { AppLanguage } from '../../contract/desktop.ts'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import type { DemoStart } from '../loadPage.tsx'

export function HomePage({
  language,
  onDemoStart,
}: {
  readonly language: AppLanguage
  readonly onDemoStart: DemoStart
}) {
  return (
    <SitePage header={<SiteHeader kind="topic" label="주요 메뉴" links={[]} />} footer={null}>
      <div className="qv-shell qv-section qv-heading">
        <h1>{language === 'en' ? 'Home' : '홈'}</h1>
        <button type="button" className="qv-button" onClick={() => void onDemoStart()}>
          데모 보기
        </button>
      </div>
    </SitePage>
  )
}
