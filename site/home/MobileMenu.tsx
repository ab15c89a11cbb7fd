/*
 * Shows the navigation dialog for narrow windows, with the same HOME_LINKS as the header plus the
 * demo and download actions. The page owns the open state; the dialog only asks for a change
 * through onOpenChange. It does so when SiteDialog closes, when a link or button inside is
 * clicked, and when the window grows wide.
 */
import { ArrowRight, Download, X } from 'lucide-react'
import { useEffect } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { BrandLogo } from '../../ui/core/brand/BrandLogo.tsx'
import { HOME_LINKS } from '../content/home.ts'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import { SiteDialog } from '../frame/SiteDialog.tsx'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import './MobileMenu.css'

/**
 * Shared with the header's menu button, whose aria-controls has to name the id of this dialog.
 */
export const MOBILE_MENU_ID = 'qv-plain-mobile-menu'

interface MobileMenuProps {
  readonly language: AppLanguage
  readonly isOpen: boolean
  readonly onOpenChange: (isOpen: boolean) => void
  readonly onDemo: () => void
}

export function MobileMenu({ language, isOpen, onOpenChange, onDemo }: MobileMenuProps) {
  const t = createSiteTranslator(language)
  // Depends on onOpenChange, so a caller should pass a stable function such as a state setter; an
  // inline one would move the listener at each render.
  useEffect(() => {
    const wide = window.matchMedia('(min-width: 901px)')
    // The change event fires in both directions across the limit. From 900px to 901px matches is
    // true and the menu closes; on the way back nothing happens.
    const closeIfWide = () => wide.matches && onOpenChange(false)
    wide.addEventListener('change', closeIfWide)
    return () => wide.removeEventListener('change', closeIfWide)
  }, [onOpenChange])

  // The X button needs no handler of its own: its click bubbles to the dialog, where closest finds
  // the button even if the icon was hit. The demo button's onDemo runs first, then the same
  // bubbling closes the menu. A new control that should leave the menu open would have to stop
  // that.
  return (
    <SiteDialog
      isOpen={isOpen}
      id={MOBILE_MENU_ID}
      className="qv-plain-menu"
      aria-label={t('모바일 메뉴')}
      onClose={() => onOpenChange(false)}
      // Whatever is chosen, the menu has done its work.
      onClick={({ target }) => (target as Element).closest('a, button') && onOpenChange(false)}
    >
      <header>
        <BrandLogo />
        <button type="button" className="qv-icon-button" aria-label={t('메뉴 닫기')}>
          <X />
        </button>
      </header>
      <nav aria-label={t('모바일 주요 메뉴')}>
        {HOME_LINKS.map(({ href, label }, index) => (
          <a
            key={href}
            href={href}
            className={href === '/blog/' ? 'qv-plain-mobile-blog' : undefined}
          >
            <span aria-hidden="true">
              <PlaceNumber index={index} />
            </span>
            {t(label)}
            <ArrowRight />
          </a>
        ))}
      </nav>
      <button type="button" className="qv-button qv-button-accent" onClick={onDemo}>
        {t('웹 데모 보기')}
      </button>
      <a className="qv-button" href="#download">
        <Download />
        {t('앱 다운로드')}
      </a>
    </SiteDialog>
  )
}
