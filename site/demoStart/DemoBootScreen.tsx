import { Check } from 'lucide-react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { BrandLogo, BrandSubtitle } from '../../ui/core/brand/BrandLogo.tsx'
import { Spinner } from '../../ui/core/components/Spinner.tsx'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import { Screenshot } from '../screenshots/Screenshot.tsx'
import './DemoBootScreen.css'

interface DemoBootScreenProps {
  readonly language?: AppLanguage
  /** Over a public page, below its header; or filling its container. */
  readonly mode?: 'page' | 'overlay'
  readonly title: string
  readonly description: string
  readonly badgeLabel: string
}

const DEMO_BOOT_STEPS = [
  { title: '워크스페이스 연결', description: '파트너 API 샘플 데이터와 문서 트리를 불러옵니다.' },
  {
    title: '배포·공유 상태 확인',
    description: '고객사별 전달 버전과 공개 링크 상태를 연결합니다.',
  },
  {
    title: '검토·테스트 화면 준비',
    description: '승인 대기 변경안과 샘플 API 테스트를 준비합니다.',
  },
]

const PREVIEW_LABELS = ['문서 트리', '변경 검토', '배포 버전', '외부 공유']

/** Fills the moment in which the demo loads. It shows activity, not progress. */
export function DemoBootScreen({
  language = 'ko',
  mode = 'page',
  title,
  description,
  badgeLabel,
}: DemoBootScreenProps) {
  const t = createSiteTranslator(language)
  const place = t('데모 워크스페이스')
  return (
    <div className={`qv-demo-boot is-${mode}`} role="status" aria-live="polite">
      <div className="qv-demo-boot-shell">
        <header>
          {/* Under the site's header, which has the logo already. */}
          {mode === 'overlay' ? (
            <BrandSubtitle look="name">{place}</BrandSubtitle>
          ) : (
            <BrandLogo subtitle={place} subtitleLook="name" />
          )}
          <span className="qv-demo-badge">
            <Spinner />
            {t(badgeLabel)}
          </span>
        </header>
        <div className="qv-demo-progress" aria-hidden="true" />
        <div className="qv-demo-main">
          <div className="qv-demo-copy">
            <p className="qv-demo-eyebrow">DEMO SESSION / INITIALIZING</p>
            <h1>{t(title)}</h1>
            <p className="qv-demo-description">{t(description)}</p>
            <ol>
              {DEMO_BOOT_STEPS.map((step, index) => (
                <li key={step.title}>
                  <PlaceNumber index={index} className="qv-demo-number" />
                  <strong>{t(step.title)}</strong>
                  <span className="qv-demo-state">
                    {index === 0 ? <Spinner /> : <Check />}
                    {t(index === 0 ? '연결 중' : '대기')}
                  </span>
                  <p>{t(step.description)}</p>
                </li>
              ))}
            </ol>
          </div>
          <div className="qv-demo-preview">
            <p>
              {t('현재 불러오는 화면')}
              <strong>{t('API 문서 편집')}</strong>
            </p>
            <Screenshot
              image="document-editor-screen"
              alt={t('Quorvane 최신 문서 편집 화면')}
              language={language}
            />
            <ul>
              {PREVIEW_LABELS.map((label) => (
                <li key={label}>{t(label)}</li>
              ))}
            </ul>
          </div>
        </div>
      </div>
    </div>
  )
}
