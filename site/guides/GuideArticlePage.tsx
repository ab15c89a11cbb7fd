import { ArrowRight, Download } from 'lucide-react'
import { DEMO_PATH, type GuideArticleId, SECURITY_PAGE_PATH } from '../../contract/routes/paths.ts'
import {
  EXAMPLE_OPENAPI_FILE_NAME,
  EXAMPLE_OPENAPI_FILE_PATH,
  GUIDE_ARTICLES,
  GUIDE_ARTICLES_BY_ID,
  type GuideArticle,
} from '../content/guides/index.ts'
import { GUIDE_SHORT_TITLES } from '../content/guides/shortTitles.ts'
import { ArticlePage, Contents } from '../frame/ArticlePage.tsx'
import { Breadcrumb } from '../frame/Breadcrumb.tsx'
import { Checks } from '../frame/Checks.tsx'
import { Questions } from '../frame/Questions.tsx'
import { SiteFooter } from '../frame/SiteFooter.tsx'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import { GuideStep } from './GuideStep.tsx'
import './GuideArticlePage.css'
import '../frame/ArticlePage.css'

const HEADER_LINKS = [
  { href: '/#import', label: 'AI 활용' },
  { href: SECURITY_PAGE_PATH, label: '보안' },
]

const FOOTER_LINKS = [
  { href: '/', label: '홈페이지' },
  { href: SECURITY_PAGE_PATH, label: '보안 안내' },
  { href: '/legal/privacy', label: '개인정보처리방침' },
]

const FAQ = { id: 'guide-faq', label: '자주 묻는 질문' }
const SAMPLE_FILE = { href: EXAMPLE_OPENAPI_FILE_PATH, download: EXAMPLE_OPENAPI_FILE_NAME }
const NEW_WINDOW = { target: '_blank', rel: 'noopener noreferrer' }

export function GuideArticlePage({ id }: { readonly id: GuideArticleId }) {
  const guide = GUIDE_ARTICLES_BY_ID[id]
  const entries = [...guide.sections.map(({ id, title }) => ({ id, label: title })), FAQ]
  return (
    <SitePage
      className="qv-guide ui-public-page-enter"
      mainId="guide-content"
      header={
        <SiteHeader kind="flowing" label="가이드 주요 메뉴" links={HEADER_LINKS}>
          <a className="qv-button qv-button-sm" href={DEMO_PATH}>
            데모 보기
            <ArrowRight />
          </a>
        </SiteHeader>
      }
      footer={<SiteFooter label="가이드 하단 메뉴" links={FOOTER_LINKS} />}
    >
      <Breadcrumb
        parents={[{ href: '/#import', label: '개발자 가이드' }]}
        current={GUIDE_SHORT_TITLES[id]}
      />
      <ArticlePage
        className="is-guide"
        head={<Introduction guide={guide} />}
        contents={
          <Contents title="이 가이드에서" label="가이드 목차" entries={entries}>
            <a className="qv-link" {...SAMPLE_FILE}>
              <Download />
              주문 API 샘플 받기
            </a>
          </Contents>
        }
      >
        <article>
          <PracticeSample />
          {guide.sections.map((section) => (
            <GuideStep key={section.id} section={section} />
          ))}
          <section id={FAQ.id} className="qv-prose">
            <h2>{FAQ.label}</h2>
            <Questions questions={guide.faqs} />
          </section>
          <NextGuides guides={GUIDE_ARTICLES.filter((other) => other.id !== id)} />
          <Sources />
          <Call />
        </article>
      </ArticlePage>
    </SitePage>
  )
}

function Introduction({ guide }: { readonly guide: GuideArticle }) {
  return (
    <>
      <p className="qv-eyebrow is-words">{`${guide.category} · 약 ${guide.readingMinutes}분`}</p>
      <h1>{guide.title}</h1>
      <p className="qv-article-lead">{guide.description}</p>
      <p className="qv-facts">
        <span>
          내용 확인일 <time dateTime={guide.updatedAt}>{guide.updatedAt}</time>
        </span>
      </p>
      <Checks items={guide.takeaways} />
    </>
  )
}

function PracticeSample() {
  return (
    <section className="qv-sample" aria-label="실습용 샘플">
      <div>
        <h2>같은 샘플로 직접 따라 해보세요.</h2>
        <p>OpenAPI 3.0.3 · GET / POST 2개 · 가상 데이터 · 실제 API 서버 없음</p>
      </div>
      <a className="qv-button qv-button-sm" {...SAMPLE_FILE}>
        <Download />
        OpenAPI 샘플 다운로드
      </a>
    </section>
  )
}

function NextGuides({ guides }: { readonly guides: readonly GuideArticle[] }) {
  return (
    <section className="qv-prose">
      <h2>다음 가이드</h2>
      <div className="qv-rows">
        {guides.map(({ path, title }) => (
          <a key={path} href={path}>
            <span>{title}</span>
            <ArrowRight />
          </a>
        ))}
      </div>
    </section>
  )
}

function Sources() {
  return (
    <div className="qv-prose qv-sources">
      <p>
        명세 형식 참고:{' '}
        <a href="https://spec.openapis.org/oas/v3.0.3" {...NEW_WINDOW}>
          OpenAPI 3.0.3 공식 명세
        </a>
        {' · '}
        <a href="https://swagger.io/tools/swagger-ui/" {...NEW_WINDOW}>
          Swagger UI
        </a>
      </p>
      <p>
        실제 고객 데이터는 이 가이드에 사용하지 않습니다. 데이터 처리 기준은{' '}
        <a href={SECURITY_PAGE_PATH}>보안 안내</a>에서 확인하세요.
      </p>
    </div>
  )
}

function Call() {
  return (
    <section className="qv-call is-box">
      <div>
        <h2>명세 다음의 작업까지 한곳에서.</h2>
        <p>예시 데이터로 먼저 둘러보고, 내 공간에서 파일을 가져오세요.</p>
      </div>
      <div className="qv-actions">
        <a className="qv-button qv-button-sm qv-button-accent" href={DEMO_PATH}>
          가입 없이 데모 보기
          <ArrowRight />
        </a>
        <a className="qv-button qv-button-sm" href="/#download">
          앱 다운로드
          <ArrowRight />
        </a>
      </div>
    </section>
  )
}
