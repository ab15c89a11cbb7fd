/*
 * Renders the home page section on who the product is for, with numbered cards and a closing note.
 * The card texts go through the translator, while the note is stored per language.
 */
import type { AppLanguage } from '../../contract/desktop.ts'
import { AUDIENCE_CARDS, AUDIENCE_NOTE } from '../content/home.ts'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import './Audience.css'

/**
 * The tabIndex of -1 lets the section take focus from a script without becoming a tab stop.
 */
export function Audience({ language }: { readonly language: AppLanguage }) {
  const t = createSiteTranslator(language)
  // Three pieces let each language put the emphasis where its word order needs it. Spaces around
  // it must be in the pieces, as the markup adds none.
  const [before, emphasis, after] = AUDIENCE_NOTE[language]
  return (
    <section id="for-whom" className="qv-plain-audience qv-section" tabIndex={-1}>
      <div className="qv-shell">
        <header className="qv-plain-audience-heading qv-heading">
          <p className="qv-eyebrow">WHO NEEDS QUORVANE</p>
          <h2>
            {t('이런 팀이라면,')} <br />
            Quor<span>vane</span>
            {t('을 사용해야 합니다.')}
          </h2>
        </header>
        <div className="qv-plain-audience-list qv-columns">
          {AUDIENCE_CARDS.map(({ title, description }, index) => (
            <article key={title} className="qv-column">
              <PlaceNumber index={index} />
              <h3>{t(title)}</h3>
              <p>{t(description)}</p>
            </article>
          ))}
        </div>
        <p className="qv-plain-audience-note">
          {before}
          <strong>{emphasis}</strong>
          {after}
        </p>
      </div>
    </section>
  )
}
