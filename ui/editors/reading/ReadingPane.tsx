import { X } from 'lucide-react'
import type { ComponentProps, MouseEvent, ReactNode } from 'react'
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { Banner } from '../../core/components/Banner.tsx'
import { ErrorBoundary } from '../../core/components/ErrorBoundary.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { RetryButton } from '../../core/components/RetryButton.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { useContentMotion } from '../../core/display/useContentMotion.ts'
import { errorText } from '../../core/errorText.ts'
import { focusRegion } from '../../core/keyboard/focusRegion.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage, useTranslator } from '../../core/language/useAppLanguage.ts'
import { useLateModal } from '../../core/state/useLateModal.ts'
import { DocumentReading, type ReadingSurroundings } from './DocumentReading.tsx'
import type { ReadingVersions } from './ReadingVersions.tsx'
import type { ReadingPlaceName } from './readingPlaces.ts'
import type { CategoryReading } from './SharedCategoryWorkspace.tsx'
import type { OpenReading } from './useReadingPane.ts'
import './ReadingPane.css'

interface ReadingPaneProps {
  readonly reading: OpenReading
  /** While nothing is chosen. */
  readonly placeholder: ReactNode
  readonly loadingText: string
  /** For a document whose failure does not say more. */
  readonly failureText: string
  /** The same for its versions, where a place has a text of its own. */
  readonly versionsFailureText?: string
  /** Where a place has words of its own for failures. */
  readonly describeFailure?: (failure: unknown, otherwise: string) => string
  readonly place: ReadingPlaceName
  readonly surround: (detail: PublishedDocumentDetail) => ReadingSurroundings
  /** A `SharedCategoryWorkspace`. */
  readonly renderCategory: (category: CategoryReading) => ReactNode
}

/** What `useReadingPane` holds. Each selection starts afresh; a reload keeps scroll position and open sections. */
export function ReadingPane(props: ReadingPaneProps) {
  const { comparison, comparisonCount, closeComparison } = props.reading
  return (
    <EnteringPane key={props.reading.key}>
      {comparison && (
        <ErrorBoundary key={comparisonCount}>
          <LateVersions
            comparison={comparison}
            failureText={props.versionsFailureText}
            describeFailure={props.describeFailure}
            onClose={closeComparison}
          />
        </ErrorBoundary>
      )}
      <OpenThing {...props} />
      {props.reading.isNextAwaited && (
        <Skeleton
          label={props.loadingText}
          isHeldBack
          className="docs-reading-waiting docs-reading-next"
        />
      )}
    </EnteringPane>
  )
}

const loadVersions = async () => (await import('./ReadingVersions.tsx')).ReadingVersions

/** A dialog, so that only its failure shows here: over the document, which stays where it is. */
function LateVersions({
  failureText = translate('버전 비교 스냅샷을 불러오지 못했습니다.'),
  ...props
}: Omit<ComponentProps<typeof ReadingVersions>, 'failureText'> & {
  readonly failureText?: string
}) {
  const t = useTranslator()
  const { Component: Versions, hasFailed, retry } = useLateModal(loadVersions, props.onClose)
  if (Versions) return <Versions failureText={failureText} {...props} />
  if (!hasFailed) return null
  const close = ({ currentTarget }: MouseEvent<HTMLElement>) => {
    focusRegion(currentTarget.closest('[role="alert"]')?.parentElement)
    props.onClose()
  }
  return (
    <Banner
      tone="danger"
      className="docs-reading-versions-failure"
      action={
        <>
          <RetryButton onRetry={retry} />
          <IconButton icon={X} label={t('닫기')} onClick={close} />
        </>
      }
    >
      {failureText}
    </Banner>
  )
}

/** Apart from what it holds, which the steps of its motion would else draw anew. */
function EnteringPane({ children }: { readonly children: ReactNode }) {
  const motion = useContentMotion('')
  return <div className={joinClassNames('docs-reading-pane', motion)}>{children}</div>
}

function OpenThing({
  reading: { selection, document, category },
  placeholder,
  loadingText,
  failureText,
  describeFailure = errorText,
  place,
  surround,
  renderCategory,
}: ReadingPaneProps) {
  useAppLanguage()
  const textOf = (failure: unknown, otherwise: string) =>
    failure === null ? null : translate(describeFailure(failure, otherwise))

  switch (selection.kind) {
    case 'nothing':
      return <div className="docs-reading-placeholder">{placeholder}</div>
    case 'category':
      return renderCategory({
        name: selection.node.name,
        preview: category.value,
        error: textOf(category.failure, translate('카테고리 정보를 불러오지 못했습니다.')),
        onRetry: category.reload,
      })
    case 'document': {
      const error = textOf(document.failure, failureText)
      return (
        <>
          {error && (
            <ErrorPanel
              className="docs-reading-failure"
              message={error}
              onReload={document.reload}
            />
          )}
          {document.value && (
            <DocumentReading
              document={document.value}
              place={place}
              {...surround(document.value)}
            />
          )}
          {!document.value && !error && (
            <Skeleton label={loadingText} isHeldBack className="docs-reading-waiting" />
          )}
        </>
      )
    }
  }
}
