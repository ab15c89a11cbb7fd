import { List } from 'lucide-react'
import type { ReactNode } from 'react'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import { PlaceNumber } from './PlaceNumber.tsx'
import './ArticlePage.css'

interface ArticlePageProps {
  /** `is-guide` or `is-policy`; a post has none. */
  readonly className?: string
  /** Title and lead, which stand over the text. */
  readonly head?: ReactNode
  readonly contents: ReactNode
  readonly children: ReactNode
}

/** Contents at the left, text at the right. Goes inside a `SitePage`. */
export function ArticlePage({ className, head, contents, children }: ArticlePageProps) {
  return (
    <div className={joinClassNames('qv-shell qv-article', className)}>
      {head && <header className="qv-article-head">{head}</header>}
      {contents}
      <div>{children}</div>
    </div>
  )
}

interface ContentsProps {
  readonly title: string
  /** The name of the navigation. */
  readonly label?: string
  readonly entries: readonly { readonly id: string; readonly label: ReactNode }[]
  readonly isNumbered?: boolean
  readonly className?: string
  /** Below the entries. */
  readonly children?: ReactNode
}

export function Contents({
  title,
  label,
  entries,
  isNumbered,
  className,
  children,
}: ContentsProps) {
  return (
    <aside className={joinClassNames('qv-contents', className)} aria-label={title}>
      <p>
        <List />
        {title}
      </p>
      <nav aria-label={label}>
        {entries.map(({ id, label }, index) => (
          <a key={id} href={`#${id}`}>
            {isNumbered && <PlaceNumber index={index} />}
            <span>{label}</span>
          </a>
        ))}
      </nav>
      {children}
    </aside>
  )
}
