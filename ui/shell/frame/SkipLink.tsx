import { ButtonLink } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { CONTENT_ID, focusContent } from './focusRegion.ts'
import './SkipLink.css'

/** The first stop of the Tab key, seen only while it has the focus. */
export function SkipLink() {
  const translate = useTranslator()
  return (
    <ButtonLink
      kind="primary"
      size="md"
      className="app-skip-link"
      href={`#${CONTENT_ID}`}
      onClick={(event) => {
        // The hash of the address names a menu.
        event.preventDefault()
        focusContent()
      }}
    >
      {translate('본문으로 건너뛰기')}
    </ButtonLink>
  )
}
