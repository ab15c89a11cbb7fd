import type { CSSProperties } from 'react'
import { BrandLogo } from '../../ui/core/brand/BrandLogo.tsx'
import { CardPage } from '../../ui/core/components/CardPage.tsx'
import { createSiteTranslator } from '../language/siteTranslator.ts'

/** By styles alone, and also for who wants no motion: their rule gives way to an element's own important one. */
const AFTER_A_WHILE: CSSProperties = {
  animation: 'app-hold-back 15s step-end backwards !important',
}

/**
 * Lies in the page of a link until the script draws there, and is seen when that is late. Without a script nobody
 * knows the visitor's language.
 */
export function LateScriptNotice() {
  return (
    <div style={AFTER_A_WHILE}>
      <CardPage>
        <BrandLogo subtitle="Public Docs" />
        {(['ko', 'en'] as const).map((language) => {
          const t = createSiteTranslator(language)
          return (
            <div key={language} lang={language}>
              <h1 className="auth-title">{t('공개 문서를 열 수 없습니다')}</h1>
              <p className="auth-lead">
                {t(
                  '페이지를 새로고침해 주세요. 그래도 열리지 않으면 다른 브라우저나 네트워크에서 이 주소를 열어 주세요.',
                )}
              </p>
            </div>
          )
        })}
      </CardPage>
    </div>
  )
}
