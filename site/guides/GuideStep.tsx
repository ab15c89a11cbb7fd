import { Info } from 'lucide-react'
import type { GuideSection } from '../content/guides/guideArticle.ts'
import { GUIDE_SCREENSHOTS, type GuideScreenKey } from '../content/guides/screens.ts'
import { screenshotUrl } from '../screenshots/index.ts'
import { Screenshot } from '../screenshots/Screenshot.tsx'
import { PromptCopyBox } from './PromptCopyBox.tsx'
import '../frame/ArticlePage.css'

export function GuideStep({ section }: { readonly section: GuideSection }) {
  const { id, title, paragraphs, bullets, note, prompt, screen } = section
  return (
    <section id={id} className="qv-prose">
      <h2>{title}</h2>
      {paragraphs.map((text) => (
        <p key={text}>{text}</p>
      ))}
      {bullets && (
        <ul>
          {bullets.map((text) => (
            <li key={text}>{text}</li>
          ))}
        </ul>
      )}
      {note && (
        <aside className="qv-note">
          <strong>
            <Info />
            확인하세요
          </strong>
          <p>{note}</p>
        </aside>
      )}
      {prompt && <PromptCopyBox prompt={prompt} />}
      {screen && <ScreenFigure screen={screen} />}
    </section>
  )
}

function ScreenFigure({ screen }: { readonly screen: GuideScreenKey }) {
  const { image, alt } = GUIDE_SCREENSHOTS[screen]
  return (
    <figure className="qv-shot">
      <a
        className="qv-shot-button"
        href={screenshotUrl(image)}
        target="_blank"
        rel="noopener noreferrer"
        aria-label={`${alt} 원본 이미지 보기`}
      >
        <Screenshot image={image} alt={alt} />
      </a>
      <figcaption>
        실제 서비스 화면 · 별도 데모 데이터 · 이미지를 누르면 원본을 확인할 수 있습니다.
      </figcaption>
    </figure>
  )
}
