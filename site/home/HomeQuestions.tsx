/*
 * Shows the FAQ band of the home page, translating each entry of HOME_FAQ_ITEMS before Questions
 * lays out the numbered list.
 */
import type { AppLanguage } from '../../contract/desktop.ts'
import { HOME_FAQ_ITEMS } from '../content/home.ts'
import { Questions } from '../frame/Questions.tsx'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import './HomeQuestions.css'

export function HomeQuestions({ language }: { readonly language: AppLanguage }) {
  const t = createSiteTranslator(language)
  // The heading text itself speaks of three questions, while the list is as long as
  // HOME_FAQ_ITEMS; changing the number of items means changing the heading and its translation
  // too.
  return (
    <section className="qv-plain-faq qv-section is-band">
      <div className="qv-shell qv-split">
        <header className="qv-plain-section-heading qv-heading">
          <p className="qv-eyebrow">FAQ</p>
          <h2>
            {t('시작하기 전에')} <br />
            {t('궁금한 세 가지.')}
          </h2>
        </header>
        <div className="qv-plain-faq-list">
          <Questions
            mark="number"
            questions={HOME_FAQ_ITEMS.map(({ question, answer }) => ({
              question: t(question),
              answer: t(answer),
            }))}
          />
        </div>
      </div>
    </section>
  )
}
