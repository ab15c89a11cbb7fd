import type { ComponentProps, CSSProperties, ReactNode } from 'react'
import type { Id, Time } from '../../../contract/api/common.ts'
import type { DocumentVersion } from '../../../contract/api/documents.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { TitleText } from '../../core/components/BreakingText.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { documentStatusLabel, documentTypeLabel } from '../../core/display/documentLabels.ts'
import { KindBadge, MethodBadge } from '../../core/display/MethodBadge.tsx'
import { useContentMotion } from '../../core/display/useContentMotion.ts'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DiffScroll } from './marks.tsx'
import { translateComment } from './translateComment.ts'
import './VersionFrame.css'

type DialogProps = Pick<
  ComponentProps<typeof Dialog>,
  | 'title'
  | 'label'
  | 'eyebrow'
  | 'description'
  | 'status'
  | 'closeLabel'
  | 'onClose'
  | 'isBusy'
  | 'footer'
>

interface VersionFrameProps extends DialogProps {
  /** A `VersionList`. */
  readonly list: ReactNode
  /** Of the list, where there is room beside it. */
  readonly listWidth?: string
  /** Stays above the comparison while that scrolls. */
  readonly bar?: ReactNode
  /** Names what `children` show: another one begins at the top and makes its entrance. */
  readonly comparisonKey: string
  readonly children: ReactNode
  /** Across the whole dialog, above the footer. */
  readonly confirmation?: ReactNode
}

/** The dialog of every version history: the versions at the left, a comparison at the right. */
export function VersionFrame({
  list,
  listWidth = '18.5rem',
  bar,
  comparisonKey,
  children,
  confirmation,
  status,
  ...dialog
}: VersionFrameProps) {
  const motion = useContentMotion(comparisonKey)
  return (
    <Dialog
      {...dialog}
      width="comparison"
      header="line"
      status={status && <div className="review-version-status">{status}</div>}
      hasPanes
      className="review-version-dialog"
      initialFocus="panel"
      ignoresBackdrop
    >
      <div
        className="review-version-body"
        style={{ '--version-list-width': listWidth } as CSSProperties}
      >
        {list}
        <div className="review-comparison">
          {bar && <div className="review-comparison-bar">{bar}</div>}
          <DiffScroll key={comparisonKey} className="review-comparison-scroll">
            <div className={motion}>{children}</div>
          </DiffScroll>
        </div>
      </div>
      {confirmation}
    </Dialog>
  )
}

export interface Numbered {
  readonly id: Id
  readonly versionNumber: number
}

/** What a version may be compared with, of a list with the newest first: the nearest comes first. */
export function versionsBelow<Version extends Numbered>(
  versions: readonly Version[],
  version: Numbered | undefined,
): Version[] {
  return version ? versions.filter((other) => other.versionNumber < version.versionNumber) : []
}

export interface VersionListItem extends Numbered {
  readonly time: Time
  readonly badges?: ReactNode
  readonly name: ReactNode
  readonly comment?: string | null
}

export function documentVersionItem(version: DocumentVersion, time: Time): VersionListItem {
  const { id, versionNumber, documentType, status } = version
  return {
    id,
    versionNumber,
    time,
    badges: (
      <>
        {version.published && <Badge tone="success">{translate('배포 버전::state')}</Badge>}
        {status === 'REVIEW_REQUESTED' && (
          <Badge tone="warning">{documentStatusLabel(status)}</Badge>
        )}
      </>
    ),
    name: (
      <>
        {documentType === 'API' ? (
          <MethodBadge method={version.method} />
        ) : (
          <KindBadge>{documentTypeLabel(documentType)}</KindBadge>
        )}
        <span>
          <TitleText title={version.title} />
        </span>
      </>
    ),
    comment: version.versionComment && translateComment(version.versionComment),
  }
}

interface VersionListProps {
  readonly title: string
  readonly items: readonly VersionListItem[]
  readonly isLoading: boolean
  /** In place of the versions when there are none. */
  readonly emptyText: string
  /** Below the oldest version. */
  readonly note?: string | undefined
  readonly selectedId: Id | undefined
  readonly onSelect: (id: Id) => void
}

const LIST_SHAPE = [
  [30, 70],
  [30, 82],
  [30, 60],
]

export function VersionList({
  title,
  items,
  isLoading,
  emptyText,
  note,
  selectedId,
  onSelect,
}: VersionListProps) {
  useAppLanguage()
  const keys = useRovingFocus({ items: '.review-version' })
  return (
    <nav aria-label={title} className="review-version-list" {...keys}>
      <h3>{title}</h3>
      {isLoading && (
        <Skeleton
          className="review-version-waiting"
          label={translate('버전 목록을 불러오는 중입니다.')}
          paragraphs={LIST_SHAPE}
        />
      )}
      {!isLoading && items.length === 0 && <VersionNote>{emptyText}</VersionNote>}
      {items.map(({ id, versionNumber, time, badges, name, comment }) => (
        <button
          key={id}
          ref={id === selectedId ? reveal : undefined}
          type="button"
          className="review-version"
          aria-current={id === selectedId || undefined}
          onClick={() => onSelect(id)}
        >
          <span className="review-version-line">
            <strong>v{versionNumber}</strong> {badges}{' '}
            <time dateTime={time}>{formatSeoulDateTime(time)}</time>
          </span>{' '}
          <span className="review-version-name">{name}</span>{' '}
          {comment && <span className="review-version-comment">{comment}</span>}
        </button>
      ))}
      {note && <VersionNote>{note}</VersionNote>}
    </nav>
  )
}

/** In place of the list or the comparison, or below the list. */
export function VersionNote({ children }: { readonly children: ReactNode }) {
  return <p className="review-version-note">{children}</p>
}

/** A history may open on a version far down its list. */
function reveal(item: HTMLElement | null): void {
  item?.scrollIntoView?.({ block: 'nearest', inline: 'nearest' })
}
