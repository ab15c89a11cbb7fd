/*
 * Frames a list of people in a focusable, labelled box and chooses between a loading placeholder,
 * the rows and an empty text.
 */
import type { ReactElement } from 'react'
import { Skeleton } from '../../core/components/Skeleton.tsx'

interface PeopleRegionProps {
  readonly label: string
  readonly isLoaded: boolean
  readonly loadingText: string
  readonly emptyText: string
  /** `<li>` elements. */
  readonly children: readonly ReactElement[]
}

const TWO_ROWS = [
  [18, 32],
  [22, 28],
]

/** The box in which members or invitations scroll. */
export function PeopleRegion({
  label,
  isLoaded,
  loadingText,
  emptyText,
  children,
}: PeopleRegionProps) {
  // Worked out before loading has ended, when there may be no children yet. The check of isLoaded
  // below keeps the empty text from showing for a list that is still on its way.
  const rows = children.length > 0 ? <ul>{children}</ul> : <p className="admin-note">{emptyText}</p>
  return (
    // biome-ignore lint/a11y/noNoninteractiveTabindex: the keyboard scrolls it
    <section aria-label={label} tabIndex={0} className="admin-people">
      {isLoaded ? (
        rows
      ) : (
        <Skeleton className="admin-people-waiting" label={loadingText} paragraphs={TWO_ROWS} />
      )}
    </section>
  )
}
