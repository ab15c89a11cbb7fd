import { ArrowRight, GitBranch } from 'lucide-react'
import { GIT_GUIDE_OPENING } from '../content/gitGuide.ts'
import { SERVICE } from '../content/service.ts'
import { Checks } from '../frame/Checks.tsx'
import { FactList } from '../frame/FactList.tsx'
import { SiteFooter } from '../frame/SiteFooter.tsx'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import { Faq, HowItWorks, ProductScreen, Providers, Results, Security, Setup } from './sections.tsx'
import './GitIntegrationGuidePage.css'

const HEADER_LINKS = [
  { href: '#how-it-works', label: '동작 원리' },
  { href: '#setup', label: '연동 방법' },
  { href: '#security', label: '보안' },
]

const FOOTER_LINKS = [
  { href: '/', label: '홈페이지' },
  { href: '/security', label: '보안 안내' },
  { href: '/legal/privacy', label: '개인정보처리방침' },
]

export function GitIntegrationGuidePage() {
  return (
    <SitePage
      className="git-guide ui-public-page-enter"
      mainId="git-guide-content"
      header={
        <SiteHeader kind="topic" label="Git 연동 안내 메뉴" links={HEADER_LINKS}>
          <a className="qv-button qv-button-solid qv-button-sm" href="/#download">
            {SERVICE.freeStart}
            <ArrowRight />
          </a>
        </SiteHeader>
      }
      footer={<SiteFooter label="하단 메뉴" links={FOOTER_LINKS} />}
    >
      <Opening />
      <ProductScreen />
      <HowItWorks />
      <Setup />
      <Providers />
      <Security />
      <Results />
      <Faq />
      <ClosingCall />
    </SitePage>
  )
}

function Opening() {
  const { lead, features, facts, note } = GIT_GUIDE_OPENING
  return (
    <section className="qv-shell git-guide-opening">
      <div className="qv-heading">
        <p className="qv-eyebrow">
          <GitBranch />
          GIT DOCUMENT SYNC
        </p>
        <h1>
          Git에 Push하면 <br />
          내부 API 문서가 따라옵니다.
        </h1>
        <p className="qv-lead">{lead}</p>
        <div className="qv-actions">
          <a className="qv-button qv-button-accent" href="#setup">
            연동 방법 보기
          </a>
          <a className="qv-button" href="/demo#git-integration">
            실제 제품 둘러보기
          </a>
        </div>
        <Checks
          className="git-guide-features qv-checks"
          items={features}
          label="Git 연동 핵심 특징"
        />
      </div>
      <aside aria-label="연동 결과 요약">
        <FactList facts={facts} />
        <p>{note}</p>
      </aside>
    </section>
  )
}

function ClosingCall() {
  return (
    <section className="qv-section is-band qv-call-band">
      <div className="qv-shell qv-call">
        <div>
          <p className="qv-eyebrow is-words">
            <GitBranch />
            코드는 Git에, 문서는 항상 최신으로.
          </p>
          <h2>첫 저장소를 연결해 보세요.</h2>
        </div>
        <a className="qv-button qv-button-accent" href="/#download">
          앱 다운로드
          <ArrowRight />
        </a>
      </div>
    </section>
  )
}
