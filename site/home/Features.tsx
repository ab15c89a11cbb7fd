/*
 * Renders the features section: a row of tabs, and one panel with the text and the screenshots of
 * the selected tab. The selected tab is the section's only state; a click replaces it, and both
 * halves of the panel are built from it. Whether the page is suspended and what a preview does are
 * passed straight on to the carousel.
 */
import { ArrowRight, Sparkles } from 'lucide-react'
import { useState } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import { FEATURE_TABS, type FeatureTab } from '../content/home.ts'
import { Checks } from '../frame/Checks.tsx'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import {
  createSiteTranslator,
  type SiteTranslator,
  translatePicture,
} from '../language/siteTranslator.ts'
import type { Picture } from '../screenshots/index.ts'
import { ScreenshotCarousel } from './ScreenshotCarousel.tsx'
import './Features.css'

interface FeaturesProps {
  readonly language: AppLanguage
  /** Something lies in front of the page. */
  readonly isSuspended: boolean
  /**
   * The carousel gets it together with slides that are already translated.
   */
  readonly onPreview: (picture: Picture) => void
}

/**
 * One panel serves all the tabs: each tab's aria-controls names this id, while the panel's
 * aria-labelledby follows the selected tab.
 */
const PANEL_ID = 'qv-plain-feature-panel'

/**
 * The keys in the panel change with the tab, so React mounts a fresh copy and a fresh carousel,
 * and no state of the old carousel carries over to the new slides. The two are siblings and need
 * different keys: a tab with the id share gives 'share copy' and 'share'.
 */
export function Features({ language, isSuspended, onPreview }: FeaturesProps) {
  const t = createSiteTranslator(language)
  // Holds the tab object and not its id, and the buttons compare it by identity. FEATURE_TABS must
  // therefore keep the same objects between renders, and needs at least one entry to start with.
  const [selected, select] = useState(FEATURE_TABS[0])
  return (
    <section id="features" className="qv-plain-features qv-section is-band" tabIndex={-1}>
      <div className="qv-shell">
        <header className="qv-plain-section-heading qv-heading">
          <p className="qv-eyebrow">WHAT QUORVANE DOES</p>
          <h2>
            {t('문서를 쓰는 순간부터')} <br />
            {t('파트너가 읽는 순간까지.')}
          </h2>
        </header>
        <div className="qv-plain-feature-tabs" role="tablist" aria-label={t('Quorvane 주요 기능')}>
          {FEATURE_TABS.map((tab, index) => (
            <button
              key={tab.id}
              type="button"
              id={`qv-plain-tab-${tab.id}`}
              role="tab"
              className={joinClassNames('qv-tab', tab === selected && 'is-active')}
              aria-selected={tab === selected}
              aria-controls={PANEL_ID}
              onClick={() => select(tab)}
            >
              <PlaceNumber index={index} />
              <tab.icon />
              {t(tab.label)}
            </button>
          ))}
        </div>
        <div
          id={PANEL_ID}
          className="qv-plain-feature-panel qv-split"
          role="tabpanel"
          aria-labelledby={`qv-plain-tab-${selected.id}`}
        >
          <FeatureCopy key={`${selected.id} copy`} tab={selected} t={t} />
          <ScreenshotCarousel
            key={selected.id}
            label={t(selected.label)}
            slides={selected.slides.map((slide) => translatePicture(slide, t))}
            {...{ language, isSuspended, onPreview }}
          />
        </div>
        <div id="import" className="qv-plain-ai-note qv-split">
          <div className="qv-ai-price">
            <Sparkles />
            {t('AI 추가 비용 0원')}
          </div>
          <p>
            <strong>{t('내 컴퓨터의 Codex와 Claude Code를 그대로 연결합니다.')}</strong>{' '}
            {t('프로젝트 분석, 문서 생성과 갱신, AI 채팅을 제품 안에서 사용하세요.')}{' '}
            {t('AI 도구 제공자의 요금은 본인 계정에 그대로 적용됩니다.')}
          </p>
        </div>
      </div>
    </section>
  )
}

/**
 * map also hands t the index and the list, so a translator that took further parameters would need
 * a wrapper around it here. A tab without a link ends after its points.
 */
function FeatureCopy({ tab, t }: { readonly tab: FeatureTab; readonly t: SiteTranslator }) {
  return (
    <div className="qv-plain-feature-copy">
      <p className="qv-feature-label">
        <tab.icon />
        {t(tab.label)}
      </p>
      <h3>{t(tab.title)}</h3>
      <p>{t(tab.description)}</p>
      <Checks className="qv-checks qv-plain-feature-checks" items={tab.points.map(t)} />
      {tab.link && (
        <a className="qv-link" href={tab.link.href}>
          {t(tab.link.label)}
          <ArrowRight />
        </a>
      )}
    </div>
  )
}
