import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { holdInPane } from '../pane/holdInPane.ts'
import { paneOf } from '../pane/paneOf.ts'

export interface SectionLink {
  /** Of the section's element. Made with `useId`: hidden pages hold the same sections. */
  readonly id: string
  readonly label: string
}

export function SectionLinks({ links }: { readonly links: readonly SectionLink[] }) {
  useAppLanguage()
  return (
    <nav className="docs-rail-links" aria-label={translate('문서 내 이동')}>
      <p>{translate('이 문서에서')}</p>
      {links.map(({ id, label }) => (
        <a
          key={id}
          href={`#${id}`}
          onClick={(event) => {
            // The address says which screen is open, and stays as it is.
            event.preventDefault()
            goToSection(document.getElementById(id))
          }}
        >
          {label}
        </a>
      ))}
    </nav>
  )
}

/** Scrolls the pane and nothing around it; the Tab key goes on from the section. */
function goToSection(section: HTMLElement | null): void {
  const pane = paneOf(section)
  if (!section || !pane) return
  section.tabIndex = -1
  section.addEventListener('blur', () => section.removeAttribute('tabindex'), { once: true })
  section.focus({ preventScroll: true })
  const covered = Number.parseFloat(getComputedStyle(pane).scrollPaddingTop) || 0
  holdInPane(pane, section, covered)
}
