import { Fragment, type ReactNode } from 'react'
import './UrlBox.css'

interface UrlBoxProps {
  readonly label: string
  readonly url: string
  /** A button at its end. */
  readonly children?: ReactNode
}

/** An address in full; a long one breaks after its slashes. */
export function UrlBox({ label, url, children }: UrlBoxProps) {
  return (
    <div className="docs-url-box">
      <span>{label}</span>
      <code>
        {url.split(/(?<=\/)/).map((part, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: a part is its place
          <Fragment key={index}>
            {part}
            <wbr />
          </Fragment>
        ))}
      </code>
      {children}
    </div>
  )
}
