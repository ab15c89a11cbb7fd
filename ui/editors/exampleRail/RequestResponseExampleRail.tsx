import { ChevronDown, FileCode } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useIsPage } from '../pane/paneKind.ts'
import type { ApiExamples } from './apiExamples.ts'
import { RequestExample, type RequestTab } from './RequestExample.tsx'
import { ResponseExample, SUCCESS_TAB } from './ResponseExample.tsx'
import { type SectionLink, SectionLinks } from './SectionLinks.tsx'
import { useIsRailCompact, useRailSize } from './useRailSize.ts'
import './RequestResponseExampleRail.css'

export interface ExampleRailProps {
  readonly examples: ApiExamples
  readonly links?: readonly SectionLink[]
  /** A last line, such as the version that is shown. */
  readonly note?: ReactNode
  /** Beside an editor, where the examples follow what is typed. */
  readonly editing?: boolean
  /** Opens the request in the test console. */
  readonly onTest?: () => void
}

/** The request to copy and the answers to expect, beside an API document and always in view. */
export function RequestResponseExampleRail({
  examples,
  links = [],
  note,
  editing = false,
  onTest,
}: ExampleRailProps) {
  useAppLanguage()
  const inner = useRef<HTMLDivElement>(null)
  const [requestTab, setRequestTab] = useState<RequestTab>('curl')
  const [responseTab, setResponseTab] = useState(SUCCESS_TAB)
  const [choice, setChoice] = useState<boolean | null>(null)
  const isCompact = useIsRailCompact(inner)
  const isExpanded = choice ?? !isCompact
  useRailSize(inner, isExpanded && !isCompact)

  return (
    <aside
      className="docs-document-aside docs-reference-rail"
      aria-label={translate('요청 및 응답 예시')}
    >
      <div
        ref={inner}
        className={joinClassNames('docs-reference-rail-inner', useIsPage() && 'is-page')}
        data-expanded={isExpanded}
        data-compact={isCompact}
      >
        <button
          type="button"
          className="docs-rail-title"
          aria-expanded={isExpanded}
          onClick={() => setChoice(!isExpanded)}
        >
          <FileCode />
          <span>{translate('요청 · 응답 예제')}</span>
          <ChevronDown />
        </button>
        {isExpanded ? (
          <>
            <RequestExample
              examples={examples}
              chosenTab={requestTab}
              onChooseTab={setRequestTab}
              editing={editing}
              onTest={onTest}
            />
            <ResponseExample
              examples={examples}
              chosenTab={responseTab}
              onChooseTab={setResponseTab}
            />
            {links.length > 0 && <SectionLinks links={links} />}
            {!editing && note && <p className="docs-rail-caption docs-rail-note">{note}</p>}
          </>
        ) : (
          <p className="docs-rail-hint">{translate('예제를 펼쳐 요청과 응답을 확인하세요.')}</p>
        )}
      </div>
    </aside>
  )
}
