import type { ReactNode } from 'react'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { DiffKind } from './alignment.ts'
import { DIFF_KIND_WORDS, DiffKindChip } from './DiffKindChip.tsx'
import { diffClassName } from './diffColours.ts'
import { DIFF_PLACES, type DiffPlace } from './diffPlaces.ts'
import { type DiffRow, haveDifferences } from './rowDiff.ts'
import { trimmedText } from './rowKinds.ts'
import { useFirstChange } from './useFirstChange.ts'
import './marks.css'

/** Says what the colour of an entry says: a chip, or a sign beside the entry's rule. */
export function DiffKindMark({
  kind,
  place = 'versions',
}: {
  readonly kind: DiffKind
  readonly place?: DiffPlace
}) {
  const t = useTranslator()
  if (kind === 'unchanged') return null
  return DIFF_PLACES[place].hasChips ? (
    <DiffKindChip kind={kind} className="review-chip" />
  ) : (
    <span
      role="img"
      aria-label={t(DIFF_KIND_WORDS[kind])}
      className={joinClassNames('review-sign', `is-${kind}`)}
    />
  )
}

/** Above rows that differ in nothing but their order. */
export function OrderChange({ entries }: { readonly entries: readonly DiffRow<object>[] }) {
  const t = useTranslator()
  const isAnyMarked = entries.some(({ kind }) => kind !== 'unchanged')
  if (isAnyMarked || !haveDifferences(entries)) return null
  return <p className="review-order">{t('순서만 변경되었습니다.')}</p>
}

export interface ComparedText {
  readonly value: string | null
  /** Left out, nothing is compared; null is an empty text. */
  readonly previousValue?: string | null
}

export function hasChanged({ value, previousValue }: ComparedText): boolean {
  return previousValue !== undefined && trimmedText(previousValue) !== trimmedText(value)
}

export function InlineValueDiff({ value, previousValue }: ComparedText) {
  if (!hasChanged({ value, previousValue })) return value || '-'
  return <Replacement before={trimmedText(previousValue)} after={trimmedText(value)} />
}

/** The old before the new; an empty side is left out. */
export function Replacement({
  before,
  after,
}: {
  readonly before: ReactNode
  readonly after: ReactNode
}) {
  return (
    <>
      {before && (
        <del className={joinClassNames('review-inline', diffClassName('removed'))}>{before}</del>
      )}
      {after && (
        <ins className={joinClassNames('review-inline', diffClassName('added'))}>{after}</ins>
      )}
    </>
  )
}

/** Holds `DiffValueTile`s in one frame. */
export function DiffTiles({
  label,
  children,
}: {
  readonly label?: string
  readonly children: ReactNode
}) {
  return (
    <section aria-label={label} className="review-tiles">
      {children}
    </section>
  )
}

interface DiffValueTileProps extends ComparedText {
  readonly label: string
  /** A row of its own. */
  readonly isWide?: boolean
  /** The number of rows that are compared further down. */
  readonly isCount?: boolean
}

export function DiffValueTile({
  label,
  value,
  previousValue,
  isWide,
  isCount,
}: DiffValueTileProps) {
  return (
    <div className={joinClassNames('review-tile', isWide && 'is-wide', isCount && 'is-count')}>
      <span>{label}</span>
      <strong>
        {hasChanged({ value, previousValue }) ? (
          <Replacement before={previousValue || '-'} after={value || '-'} />
        ) : (
          <span>{value || '-'}</span>
        )}
      </strong>
    </div>
  )
}

/** The box in which a comparison scrolls, for the keyboard too. */
export function DiffScroll({
  className,
  children,
}: {
  readonly className: string
  readonly children: ReactNode
}) {
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard must be able to scroll it
    <div className={joinClassNames('review-scroll', className)} tabIndex={0}>
      {children}
    </div>
  )
}

/** The parts of one comparison, one below the other. It opens at its first change. */
export function DiffStack({ children }: { readonly children: ReactNode }) {
  return (
    <div ref={useFirstChange()} className="review-stack">
      {children}
    </div>
  )
}

export function DiffChips({ children }: { readonly children: ReactNode }) {
  return <div className="review-chips">{children}</div>
}

export function DiffTitle(title: ComparedText) {
  return (
    <h3 className="review-title">
      <InlineValueDiff {...title} />
    </h3>
  )
}

export function DiffSection({
  title,
  label,
  children,
}: {
  readonly title: string
  /** For screen readers, where it says more than the title. */
  readonly label?: string
  readonly children: ReactNode
}) {
  return (
    <section aria-label={label}>
      <h4 className="review-heading">{title}</h4>
      {children}
    </section>
  )
}
