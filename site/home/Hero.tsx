/*
 * Renders the top of the home page: the headline, a button for the web demo, a link to the
 * download section and a large screenshot. The state of the demo belongs to the caller's
 * DemoStarter; this component calls start, and shows isStarting on the button and error in a
 * banner. The picture is translated once, and the same object goes to the screenshot button and to
 * onPreview.
 */
import { Download } from 'lucide-react'
import { useEffect } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { Banner } from '../../ui/core/components/Banner.tsx'
import { HERO_PICTURE } from '../content/home.ts'
import type { DemoStarter } from '../demoStart/useDemoStart.ts'
import { createSiteTranslator, translatePicture } from '../language/siteTranslator.ts'
import { type Picture, screenshotUrl } from '../screenshots/index.ts'
import { ScreenshotButton } from '../screenshots/Screenshot.tsx'
import '../frame/hero.css'
import './Hero.css'

interface HeroProps {
  readonly language: AppLanguage
  /**
   * start is used directly as a click handler, so it receives the click event as its argument.
   */
  readonly demo: DemoStarter
  readonly onPreview: (picture: Picture) => void
}

export function Hero({ language, demo, onPreview }: HeroProps) {
  const t = createSiteTranslator(language)
  const picture = translatePicture(HERO_PICTURE, t)
  // Runs when the error changes and not on each render, so visitors can scroll away while the
  // banner stays. The same message scrolls again only if it was cleared in between.
  useEffect(() => {
    // The start may have been asked for at the far end of the page.
    if (demo.error) window.scrollTo(0, 0)
  }, [demo.error])

  // aria-disabled keeps the button focusable but does not block clicks, so start can be called
  // again while the demo is starting and has to allow for that. The preload link must name the
  // same image and language as the screenshot button, or the browser loads a picture that the page
  // does not use.
  return (
    <section className="qv-plain-hero qv-hero" aria-labelledby="qv-plain-home-title">
      <div>
        <p className="qv-eyebrow">API DOCUMENT MANAGEMENT / DESKTOP APP</p>
        <h1 id="qv-plain-home-title">
          {t('API 문서 관리,')} <em>{t('선택이 아닌 필수입니다.')}</em>
        </h1>
        <p className="qv-hero-lead">
          {t(
            '작성과 검토, 배포와 공유를 한곳에서 잇고, 누구에게 어떤 버전을 전달했는지 바로 확인합니다.',
          )}
        </p>
        <div className="qv-plain-hero-actions">
          <div className="qv-actions">
            <button
              type="button"
              className="qv-button qv-button-accent"
              aria-disabled={demo.isStarting || undefined}
              onClick={demo.start}
            >
              {t(demo.isStarting ? '데모 준비 중' : '웹 데모 보기')}
            </button>
            <a className="qv-button" href="#download">
              <Download />
              {t('데스크톱 앱 다운로드')}
            </a>
          </div>
          <p className="qv-hero-note">
            {t('웹에서는 데모를 볼 수 있고, 실제 문서 작업은 Mac과 Windows 앱에서 합니다.')}
          </p>
          {demo.error && (
            <Banner tone="danger" size="lg" className="qv-plain-error">
              {demo.error}
            </Banner>
          )}
        </div>
      </div>
      <figure className="qv-plain-hero-screen qv-shot">
        {/* Lazy for the phones that don't show it, yet the largest thing on every other screen. */}
        <link
          rel="preload"
          as="image"
          media="(min-width: 701px)"
          href={screenshotUrl(picture.image, language)}
        />
        <ScreenshotButton
          image={picture.image}
          alt={picture.alt}
          language={language}
          label={t('배포 문서 실제 화면 크게 보기')}
          chip={t('실제 화면 크게 보기')}
          onClick={() => onPreview(picture)}
        />
        <figcaption>
          {t('실제 제품 화면')} · <strong>{t('배포한 버전만 파트너에게 전달됩니다.')}</strong>
        </figcaption>
      </figure>
    </section>
  )
}
