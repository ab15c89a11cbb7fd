/*
 * Builds the landing page of one topic out of the content and the frame looked up by its id. Two
 * pieces of state live in TopicPage and are handed down: the progress of the demo start, shared by
 * the hero and the closing call, and the picture that is enlarged. Sections with pictures report a
 * click through `onEnlarge`, and a single dialog at the end shows whatever was reported last.
 */
import { Download } from 'lucide-react'
import { useState } from 'react'
import type { TopicPageId } from '../../contract/routes/paths.ts'
import { Banner } from '../../ui/core/components/Banner.tsx'
import { LANDING_PAGES_BY_ID, type LandingPage } from '../content/topics/index.ts'
import { DemoBootScreen } from '../demoStart/DemoBootScreen.tsx'
import { type DemoStarter, useDemoStart } from '../demoStart/useDemoStart.ts'
import { PictureDialog } from '../frame/PictureDialog.tsx'
import { SiteFooter } from '../frame/SiteFooter.tsx'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import type { DemoStart } from '../loadPage.tsx'
import type { Picture } from '../screenshots/index.ts'
import { Comparison, Outcomes, Screens, TitledPicture, Workflow } from './TopicSections.tsx'
import { topicFrame } from './topicFrames.ts'
import '../frame/hero.css'
import './TopicPage.css'

interface TopicPageProps {
  readonly id: TopicPageId
  /**
   * Goes straight to useDemoStart. When the promise it returns is rejected, the page shows an
   * error and the buttons can be pressed again.
   */
  readonly onDemoStart: DemoStart
}

export function TopicPage({ id, onDemoStart }: TopicPageProps) {
  // There is no fallback, so a new id needs an entry here and a frame in topicFrame before it can
  // be shown.
  const topic = LANDING_PAGES_BY_ID[id]
  const frame = topicFrame(id)
  // Called once for the page, not in each section: starting from either button disables both, and
  // a failure appears in both places.
  const demo = useDemoStart(onDemoStart)
  // Null means that no picture is enlarged. The setter itself is passed down as onEnlarge, which
  // works because a Picture is an object; React would call a function instead of storing it.
  const [enlarged, enlarge] = useState<Picture | null>(null)
  // The boot screen lies over the page only while the start runs. The sections stay mounted
  // beneath it, so after a failure the visitor is back where they were.
  return (
    <SitePage
      header={<SiteHeader kind="topic" label="주요 메뉴" links={frame.headerLinks} />}
      footer={<SiteFooter label="하단 메뉴" links={frame.footerLinks} />}
    >
      <Hero topic={topic} demo={demo} onEnlarge={enlarge} />
      <Outcomes topic={topic} />
      <Workflow topic={topic} onEnlarge={enlarge} />
      <Comparison topic={topic} />
      <Screens topic={topic} onEnlarge={enlarge} />
      <Call topic={topic} demo={demo} />
      {demo.isStarting && (
        <DemoBootScreen mode="overlay" badgeLabel="데모 준비 중" {...frame.demo} />
      )}
      <PictureDialog picture={enlarged} onClose={() => enlarge(null)} />
    </SitePage>
  )
}

interface CallProps {
  readonly topic: LandingPage
  readonly demo: DemoStarter
}

/**
 * Shared by the hero and the closing call, so that both buttons read the same while nothing is
 * starting.
 */
const SEE_DEMO = '실제 화면 보기'

/**
 * The place where a start is told in words: its button changes to the waiting label, and its
 * banner is the copy of the error that screen readers get. The picture is loaded eagerly because
 * it stands at the top, where lazy loading would only delay it. The facts are keyed by label, so
 * labels must differ within a topic.
 */
function Hero({
  topic,
  demo,
  onEnlarge,
}: CallProps & { readonly onEnlarge: (picture: Picture) => void }) {
  return (
    <section>
      <div className="qv-hero is-topic">
        <div>
          <p className="qv-eyebrow is-words">{topic.badge}</p>
          <h1>{topic.heroTitle}</h1>
          <p className="qv-hero-lead">{topic.lead}</p>
          <Actions demo={demo} label={demo.isStarting ? '데모 준비 중...' : SEE_DEMO} />
          {demo.error && (
            <Banner tone="danger" className="qv-topic-failure">
              {demo.error}
            </Banner>
          )}
        </div>
        <TitledPicture
          image={topic.heroImage}
          title={topic.imageTitle}
          loading="eager"
          onEnlarge={onEnlarge}
        >
          실제 서비스 화면 · <h2>{topic.imageTitle}</h2>
        </TitledPicture>
      </div>
      <dl className="qv-shell qv-promises">
        {topic.facts.map(({ label, value }) => (
          <div key={label}>
            <dt>{label}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </section>
  )
}

/**
 * Keeps its label while the demo starts and is merely disabled: the hero then reads "데모 준비 중..."
 * and this button still "실제 화면 보기".
 */
function Call({ topic, demo }: CallProps) {
  return (
    <section className="qv-section is-band qv-call-band">
      <div className="qv-shell qv-call">
        <div>
          <p className="qv-eyebrow is-words">{topic.title}</p>
          <h2>{topic.call.title}</h2>
          <p>{topic.call.lead}</p>
        </div>
        <Actions demo={demo} label={SEE_DEMO} />
      </div>
      {/* The hero is out of sight from here; a screen reader hears its message already. */}
      {demo.error && (
        <div className="qv-shell qv-topic-failure" aria-hidden="true">
          <Banner tone="danger">{demo.error}</Banner>
        </div>
      )}
    </section>
  )
}

/**
 * Disabling the button is what keeps a second start from being pressed while one runs. The
 * download link does not depend on the demo and stays usable throughout.
 */
function Actions({ demo, label }: { readonly demo: DemoStarter; readonly label: string }) {
  return (
    <div className="qv-actions">
      <button
        type="button"
        className="qv-button qv-button-accent"
        disabled={demo.isStarting}
        onClick={demo.start}
      >
        {label}
      </button>
      <a className="qv-button" href="/#download">
        <Download />
        데스크톱 앱 다운로드
      </a>
    </div>
  )
}
