/*
 * Puts the home page together and owns the state its parts share: the enlarged picture, the open
 * menu and the demo start. Header, hero, footer and menu report back through callbacks, and the
 * dialogs and the boot overlay are drawn from the resulting state. The same state tells Features
 * when something covers the page.
 */
import { useEffect, useRef, useState } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { ContactForm } from '../contact/ContactForm.tsx'
import { DemoBootScreen } from '../demoStart/DemoBootScreen.tsx'
import { useDemoStart } from '../demoStart/useDemoStart.ts'
import { PictureDialog } from '../frame/PictureDialog.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import type { DemoStart } from '../loadPage.tsx'
import type { Picture } from '../screenshots/index.ts'
import { Audience } from './Audience.tsx'
import { DesktopDownloadSection } from './DesktopDownloadSection.tsx'
import { Features } from './Features.tsx'
import { Hero } from './Hero.tsx'
import { HomeFooter } from './HomeFooter.tsx'
import { HomeHeader } from './HomeHeader.tsx'
import { HomeQuestions } from './HomeQuestions.tsx'
import { MobileMenu } from './MobileMenu.tsx'
import { useScrollReveal } from './useScrollReveal.ts'
import { useSectionLinks } from './useSectionLinks.ts'
import { recordVisitOnce } from './visit.ts'
import './HomePage.css'

interface HomePageProps {
  readonly language: AppLanguage
  readonly onDemoStart: DemoStart
}

export function HomePage({ language, onDemoStart }: HomePageProps) {
  const t = createSiteTranslator(language)
  const root = useRef<HTMLDivElement>(null)
  // Null while no picture is enlarged. Hero and Features set it, and closing the dialog resets it.
  const [picture, setPicture] = useState<Picture | null>(null)
  const [isMenuOpen, setMenuOpen] = useState(false)
  // Called once here and handed down, so that each demo button works on the same start and
  // isStarting speaks for them together.
  const demo = useDemoStart(onDemoStart, language)
  // Both hooks receive the ref itself, not its element, because root.current is still null during
  // the first render.
  useScrollReveal(root)
  useSectionLinks(root)
  // Given to React as the effect itself, so its return value counts as the cleanup. It has to stay
  // synchronous: an async function would return a promise there.
  useEffect(recordVisitOnce, [])

  // Dialogs and overlay travel in the footer slot, apart from the sections passed as children. A
  // new layer that covers the page also belongs in the isSuspended condition, or Features would
  // carry on behind it.
  return (
    <SitePage
      ref={root}
      language={language}
      className="qv-home qv-lux qv-plain qv-plain-homepage"
      mainId="home-content"
      skipLabel={t('본문으로 이동')}
      header={<HomeHeader {...{ language, demo, isMenuOpen }} onMenu={() => setMenuOpen(true)} />}
      footer={
        <>
          <HomeFooter language={language} onDemo={demo.start} />
          <MobileMenu
            language={language}
            isOpen={isMenuOpen}
            onDemo={demo.start}
            onOpenChange={setMenuOpen}
          />
          <PictureDialog language={language} picture={picture} onClose={() => setPicture(null)} />
          {demo.isStarting && (
            <DemoBootScreen
              mode="overlay"
              language={language}
              title="API 문서 작업 공간을 준비하고 있습니다"
              description="문서 작성부터 변경 검토, 배포와 공유까지 직접 확인하세요."
              badgeLabel="데모 준비 중"
            />
          )}
        </>
      }
    >
      <Hero language={language} demo={demo} onPreview={setPicture} />
      <Audience language={language} />
      <Features
        language={language}
        isSuspended={picture !== null || isMenuOpen || demo.isStarting}
        onPreview={setPicture}
      />
      <DesktopDownloadSection language={language} />
      <HomeQuestions language={language} />
      <ContactForm language={language} />
    </SitePage>
  )
}
