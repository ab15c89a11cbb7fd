/*
 * Puts a formatter tool into the site's page, between a header with navigation and a section of
 * questions and answers. The `kind` decides which questions appear, which header link is marked as
 * current and which head the page gets. Texts are translated while rendering, so they follow the
 * language; the head is set apart from that in an effect, which loads the module for it only when
 * the document has no matching head yet.
 */
import { ArrowRight, Download } from 'lucide-react'
import { type ReactNode, useEffect } from 'react'
import { translate } from '../../ui/core/language/translate.ts'
import { useAppLanguage } from '../../ui/core/language/useAppLanguage.ts'
import { ThemeButton } from '../../ui/core/theme/ThemeButton.tsx'
import { FORMATTERS } from '../content/formatters.ts'
import { Questions } from '../frame/Questions.tsx'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import { setPageHead } from '../head/setPageHead.ts'
import { type FormatterKind, pathOf } from '../pageNames.ts'
import './FormatterFrame.css'

interface FormatterFrameProps {
  readonly kind: FormatterKind
  /**
   * Changes only the header: its subtitle, and whether the button leads to the workspace or to the
   * download.
   */
  readonly isAuthenticated: boolean
  /** The tool itself, which belongs to the application. */
  readonly children: ReactNode
}

/** Makes a formatter a page of the site. Unlike the others it follows language and theme. */
export function FormatterFrame({ kind, isAuthenticated, children }: FormatterFrameProps) {
  const language = useAppLanguage()
  useFormatterHead(kind)
  // FORMATTERS holds source texts. Translating them here, not once when the module loads, lets
  // them change with the language.
  const questions = FORMATTERS[kind].questions.map(({ question, answer }) => ({
    question: translate(question),
    answer: translate(answer),
  }))
  return (
    <SitePage
      language={language}
      followsTheme
      className="is-tool"
      skipLabel={translate('본문으로 이동')}
      header={<FormatterHeader kind={kind} isAuthenticated={isAuthenticated} />}
      footer={null}
    >
      <div className="app-shell qv-shell">{children}</div>
      <section className="qv-shell qv-split qv-tool-questions">
        <h2>{translate('자주 묻는 질문')}</h2>
        <Questions questions={questions} />
      </section>
    </SitePage>
  )
}

function FormatterHeader({ kind, isAuthenticated }: Omit<FormatterFrameProps, 'children'>) {
  // The home page has an address for each language, while the formatter and topic paths are asked
  // for without one.
  const home = pathOf({ kind: 'home', language: useAppLanguage() })
  const links = [
    { href: home, label: translate('홈') },
    { href: pathOf({ kind: 'json-formatter' }), label: translate('JSON 도구') },
    { href: pathOf({ kind: 'sql-formatter' }), label: translate('SQL 도구') },
    {
      href: pathOf({ kind: 'topic', id: 'swagger-openapi-docs' }),
      label: translate('OpenAPI 관리'),
    },
  ]
  // The current link is found by comparing addresses, so an entry is marked only if its href
  // equals pathOf({ kind }) exactly. For "json-formatter" that is the second link.
  return (
    <SiteHeader
      kind="tools"
      label={translate('주요 메뉴')}
      home={{ href: home, label: translate('Quorvane 홈페이지') }}
      subtitle={isAuthenticated ? translate('API 문서 공유·명세서 관리') : undefined}
      links={links.map((link) => ({ ...link, isCurrent: link.href === pathOf({ kind }) }))}
    >
      <ThemeButton />
      <a
        className="qv-button qv-button-solid qv-button-sm"
        href={isAuthenticated ? '/' : '/#download'}
      >
        {isAuthenticated ? <ArrowRight /> : <Download />}
        {isAuthenticated ? translate('워크스페이스로 이동') : translate('앱 다운로드')}
      </a>
    </SiteHeader>
  )
}

/** A written page has its head already; describing one needs the words of the whole site. */
function useFormatterHead(kind: FormatterKind): void {
  useEffect(() => {
    // The match is on the end of the href, so a canonical link with a full address counts as well
    // as a bare path. A link for another formatter does not match, and the head is then replaced.
    if (document.querySelector(`link[rel="canonical"][href$="${pathOf({ kind })}"]`)) return
    // The import cannot be called off. If `kind` changes or the page goes before it arrives, the
    // cleanup clears this flag, and the late answer does not overwrite the head of what came next.
    let isWanted = true
    // `language: undefined` comes after the spread, so it replaces any language that pageHead
    // returns; the page takes its language from useAppLanguage instead.
    import('../head/routeHead.ts').then(
      ({ pageHead }) => isWanted && setPageHead({ ...pageHead({ kind }), language: undefined }),
      // The tool works under any title.
      () => {},
    )
    return () => {
      isWanted = false
    }
  }, [kind])
}
