/*
 * Renders the footer of the home page: the brand, the operator's details, and columns of links to
 * guides, tools, policies and the product. Links come from content lists and differ only in
 * whether they store the language on the way out. The demo button hands over to the caller through
 * onDemo.
 */
import type { AppLanguage } from '../../contract/desktop.ts'
import { BrandLogo } from '../../ui/core/brand/BrandLogo.tsx'
import { rememberAppLanguage } from '../../ui/core/language/languageStore.ts'
import { BUSINESS_INFO, BUSINESS_REGISTER_LOOKUP_URL } from '../../ui/core/settings/businessInfo.ts'
import { FOOTER_GUIDE_LINKS, FOOTER_POLICY_LINKS, FOOTER_TOOL_LINKS } from '../content/home.ts'
import type { SiteLink } from '../frame/SiteHeader.tsx'
import { createSiteTranslator, type SiteTranslator } from '../language/siteTranslator.ts'
import '../frame/SitePage.css'

interface HomeFooterProps {
  readonly language: AppLanguage
  readonly onDemo: () => void
}

export function HomeFooter({ language, onDemo }: HomeFooterProps) {
  const t = createSiteTranslator(language)
  // The address is the key, so it must not repeat within a list. Guide and tool links share one ul
  // but come from separate map calls, so a key has to be unique only within its own call.
  const item = ({ href, label }: SiteLink) => (
    <li key={href}>
      <a href={href}>{t(label)}</a>
    </li>
  )
  // Stores the language of this home page as the application's before a tool page opens.
  const takeLanguage = () => rememberAppLanguage(language)
  // A middle click fires auxclick and no click, so without the second handler a tool opened in a
  // new tab that way would miss the language.
  const toolItem = ({ href, label }: SiteLink) => (
    <li key={href}>
      <a href={href} onClick={takeLanguage} onAuxClick={takeLanguage}>
        {t(label)}
      </a>
    </li>
  )
  return (
    <footer className="qv-plain-footer qv-footer">
      <div className="qv-plain-shell qv-shell">
        <div className="qv-plain-footer-brand qv-footer-brand">
          <BrandLogo />
          <p>
            {t('API 문서 작성부터 배포, 공유,')} <br />
            {t('자동 업데이트까지 하나로.')}
          </p>
        </div>
        <div className="qv-plain-footer-grid qv-footer-grid">
          <BusinessDetails t={t} />
          <div>
            <h3>{t('가이드')}</h3>
            <ul className="is-split">
              {FOOTER_GUIDE_LINKS.map(item)}
              {FOOTER_TOOL_LINKS.map(toolItem)}
            </ul>
          </div>
          <div>
            <h3>{t('정책')}</h3>
            <ul>{FOOTER_POLICY_LINKS.map(item)}</ul>
          </div>
          <div>
            <h3>{t('제품')}</h3>
            <ul>
              {item({ href: '#contact', label: '메일 문의' })}
              <li>
                <button type="button" onClick={onDemo}>
                  {t('웹 데모 보기')}
                </button>
              </li>
              {item({ href: '#download', label: '데스크톱 앱 다운로드' })}
            </ul>
          </div>
        </div>
        <p className="qv-footer-end">Desktop API document workspace.</p>
      </div>
    </footer>
  )
}

/** Only what the operator has set. */
function BusinessDetails({ t }: { readonly t: SiteTranslator }) {
  const { companyName, representativeName, businessRegistrationNumber, customerEmail } =
    BUSINESS_INFO
  // The labels serve as React keys and as texts to translate. The check on customerEmail has to
  // come before the link is built: an element is truthy even around an empty address, so the
  // filter would keep it.
  const lines = Object.entries({
    '상호:': companyName,
    '대표자:': representativeName,
    '사업자등록번호:': businessRegistrationNumber,
    '고객센터:': customerEmail && <a href={`mailto:${customerEmail}`}>{customerEmail}</a>,
  }).filter(([, value]) => value)
  // With nothing set there is no column at all, rather than an empty address.
  if (lines.length === 0) return null
  // The lookup button needs both a registration number and a lookup address, while the lines above
  // it depend only on their own values.
  return (
    <div>
      <address>
        {lines.map(([label, value]) => (
          <span key={label}>
            {t(label)} {value}
          </span>
        ))}
      </address>
      {businessRegistrationNumber && BUSINESS_REGISTER_LOOKUP_URL && (
        <button type="button" className="qv-footer-register" onClick={openBusinessRegister}>
          {t('사업자정보확인')}
        </button>
      )}
    </div>
  )
}

function openBusinessRegister() {
  const features = 'width=750,height=700,scrollbars=yes,resizable=yes'
  // The fixed window name makes a second click reuse the popup that is already open, and focus
  // brings it to the front. open returns null when the browser blocks the popup, and the optional
  // call then does nothing.
  window.open(BUSINESS_REGISTER_LOOKUP_URL, 'bizCommPop', features)?.focus()
}
