/*
 * Builds the home page's top bar inside SiteHeader: translated links, a language switch, demo and
 * download actions and the button for the mobile menu. Menu and demo state come from the page, so
 * the bar shows the same values as the dialog and the boot overlay. Only the language switch reads
 * the browser, following the address.
 */
import { Download, Menu } from 'lucide-react'
import { useSyncExternalStore } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { HOME_LINKS } from '../content/home.ts'
import type { DemoStarter } from '../demoStart/useDemoStart.ts'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import { MOBILE_MENU_ID } from './MobileMenu.tsx'
import './HomeHeader.css'

interface HomeHeaderProps {
  readonly language: AppLanguage
  readonly demo: DemoStarter
  readonly isMenuOpen: boolean
  readonly onMenu: () => void
}

export function HomeHeader({ language, demo, isMenuOpen, onMenu }: HomeHeaderProps) {
  const t = createSiteTranslator(language)
  // The demo button gets aria-disabled instead of disabled, which keeps it focusable while a start
  // is under way.
  return (
    <SiteHeader
      kind="home"
      label={t('주요 메뉴')}
      home={{ href: '#home-content', label: t('Quorvane 홈으로 이동') }}
      links={HOME_LINKS.map(({ href, label }) => ({ href, label: t(label) }))}
    >
      <LanguageSwitch language={language} />
      <button
        type="button"
        className="qv-plain-header-link qv-button qv-button-plain qv-button-sm is-wide-only"
        aria-disabled={demo.isStarting || undefined}
        onClick={demo.start}
      >
        {t('데모 보기')}
      </button>
      <a
        className="qv-plain-header-download qv-button qv-button-solid qv-button-sm is-wide-only"
        href="#download"
      >
        <Download />
        {t('앱 다운로드')}
      </a>
      <button
        type="button"
        className="qv-plain-menu-toggle qv-icon-button"
        aria-label={t('메뉴 열기')}
        aria-haspopup="dialog"
        aria-expanded={isMenuOpen}
        aria-controls={MOBILE_MENU_ID}
        onClick={onMenu}
      >
        <Menu />
      </button>
    </SiteHeader>
  )
}

/**
 * Keyed by the language now shown, with the other one as the value: ko leads to /en and carries an
 * English label, matching its lang.
 */
const OTHER_LANGUAGE = {
  ko: { lang: 'en', path: '/en', text: 'EN', label: 'English homepage' },
  en: { lang: 'ko', path: '/', text: '한국어', label: '한국어 홈페이지' },
}

function LanguageSwitch({ language }: { readonly language: AppLanguage }) {
  const { lang, path, text, label } = OTHER_LANGUAGE[language]
  // A campaign's parameters go along.
  const rest = useSyncExternalStore(
    followHash,
    () => location.search + location.hash,
    () => '',
  )
  // On the Korean page at /?a=1#download the link becomes /en?a=1#download. The server snapshot is
  // empty, so prerendered markup holds the bare path until the browser takes over.
  return (
    <a
      className="qv-plain-language-switch qv-plain-header-link qv-button qv-button-plain qv-button-sm"
      href={path + rest}
      hrefLang={lang}
      lang={lang}
      aria-label={label}
    >
      {text}
    </a>
  )
}

/**
 * Kept outside the component so that its identity is stable and React does not subscribe again at
 * each render.
 */
function followHash(onChange: () => void) {
  window.addEventListener('hashchange', onChange)
  return () => window.removeEventListener('hashchange', onChange)
}
