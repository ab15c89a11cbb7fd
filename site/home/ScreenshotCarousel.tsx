/*
 * Shows one screenshot at a time with arrows, page buttons and a playback button, and slides
 * between them. useCarousel decides which slide is current or leaving and when to advance; this
 * component draws that state and passes clicks, keys and focus back. Slides and addresses are
 * matched by index, so both lists must keep the same order.
 */
import { ChevronLeft, ChevronRight, Pause, Play } from 'lucide-react'
import { type CSSProperties, useRef } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { IconButton } from '../../ui/core/components/IconButton.tsx'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import { type Picture, screenshotUrl } from '../screenshots/index.ts'
import { Screenshot, ScreenshotButton } from '../screenshots/Screenshot.tsx'
import { useCarousel } from './useCarousel.ts'
import './ScreenshotCarousel.css'

interface ScreenshotCarouselProps {
  readonly language: AppLanguage
  readonly label: string
  readonly slides: readonly Picture[]
  /** Something lies in front of the page. */
  readonly isSuspended: boolean
  readonly onPreview: (slide: Picture) => void
}

/**
 * Functions instead of translated strings, because the title stands in a different place by
 * language: a title X gives "X 화면 보기" in Korean and "Show X" in English.
 */
const NAMES = {
  ko: {
    carousel: (label: string) => `${label} 실제 화면`,
    enlarge: (title: string) => `${title} 실제 화면 크게 보기`,
    show: (title: string) => `${title} 화면 보기`,
  },
  en: {
    carousel: (label: string) => `${label} screenshots`,
    enlarge: (title: string) => `Enlarge ${title}`,
    show: (title: string) => `Show ${title}`,
  },
}

export function ScreenshotCarousel({
  language,
  label,
  slides,
  isSuspended,
  onPreview,
}: ScreenshotCarouselProps) {
  const t = createSiteTranslator(language)
  const names = NAMES[language]
  const figure = useRef<HTMLElement>(null)
  // Lets the focus handler tell the playback button from the other controls.
  const playback = useRef<HTMLButtonElement>(null)
  // An address that is undefined never counts as decoded, so autoplay stops in front of that slide
  // while the buttons still reach it.
  const urls = slides.map(({ image }) => screenshotUrl(image, language))
  // The hook looks for the figure after mounting, so the section has to be in the first render for
  // view and hover to be followed.
  const carousel = useCarousel(figure, urls, isSuspended)
  const { currentIndex, leavingIndex, isPaused } = carousel
  const current = slides[currentIndex]
  // Compared with null because 0 is a valid index: a truth test would lose the first slide on its
  // way out.
  const leaving = leavingIndex === null ? undefined : slides[leavingIndex]
  // Covers an empty list, and an index past the end of a list that has become shorter.
  if (!current) return null
  // Counts from 1 for readers: index 0 of three slides gives "1 / 3". The label of the slide and
  // the caption both use it.
  const position = `${currentIndex + 1} / ${slides.length}`

  // React's focus event bubbles, so focus on a control inside pauses playback. The playback button
  // is exempt: a press that focused it would pause first, and its click would then start playback
  // again. The live region is silent during autoplay and polite when paused, so slides chosen by
  // the visitor are announced. Page buttons use the image as key, so an image may appear only once
  // in a list.
  return (
    <section
      ref={figure}
      className="qv-plain-feature-screen qv-shot"
      aria-roledescription={t('캐러셀')}
      aria-label={names.carousel(label)}
      onFocus={({ target }) => target !== playback.current && carousel.setPaused(true)}
      onKeyDown={(event) => {
        // Listening on the section makes the arrow keys work from whichever control inside has the
        // focus; other keys keep their usual effect.
        if (event.key !== 'ArrowLeft' && event.key !== 'ArrowRight') return
        // Keeps the arrows from also scrolling sideways.
        event.preventDefault()
        carousel.step(event.key === 'ArrowLeft' ? -1 : 1)
      }}
    >
      <div
        className="qv-plain-carousel-viewport"
        style={{ '--carousel-direction': carousel.slideDirection } as CSSProperties}
      >
        {leaving && (
          <div className="qv-plain-carousel-slide is-leaving" aria-hidden="true">
            <Screenshot image={leaving.image} alt="" language={language} loading="eager" />
          </div>
        )}
        {/* The same element for every slide, so that its button keeps the focus under the arrow keys. */}
        {/* biome-ignore lint/a11y/useSemanticElements: a slide is no group of fields */}
        <div
          className={joinClassNames('qv-plain-carousel-slide is-current', leaving && 'is-entering')}
          role="group"
          aria-roledescription={t('슬라이드')}
          aria-label={`${position}: ${current.title}`}
          aria-live={isPaused ? 'polite' : 'off'}
        >
          <ScreenshotButton
            image={current.image}
            alt={current.alt}
            language={language}
            label={names.enlarge(current.title)}
            chip={t('크게 보기')}
            onClick={() => onPreview(current)}
          />
        </div>
      </div>
      <div className="qv-plain-carousel-caption">
        <p className="qv-plain-carousel-title">
          <strong>{current.title}</strong> {position}
        </p>
        {/* biome-ignore lint/a11y/useSemanticElements: these are no fields */}
        <div className="qv-plain-carousel-pagination" role="group" aria-label={t('화면 선택')}>
          {slides.map(({ image, title }, index) => (
            <button
              key={image}
              type="button"
              aria-label={names.show(title)}
              aria-pressed={index === currentIndex}
              onClick={() => carousel.show(index)}
            />
          ))}
        </div>
        <div className="qv-plain-carousel-controls">
          <IconButton icon={ChevronLeft} label={t('이전 화면')} onClick={() => carousel.step(-1)} />
          <IconButton
            ref={playback}
            icon={isPaused ? Play : Pause}
            label={t(isPaused ? '자동 넘김 재생' : '자동 넘김 일시정지')}
            onClick={() => carousel.setPaused(!isPaused)}
          />
          <IconButton icon={ChevronRight} label={t('다음 화면')} onClick={() => carousel.step(1)} />
        </div>
      </div>
    </section>
  )
}
