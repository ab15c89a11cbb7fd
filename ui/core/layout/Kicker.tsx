import type { ReactNode } from 'react'
import './Kicker.css'

/** A small line over a title, which may begin with an icon. */
export function Kicker({ children }: { readonly children: ReactNode }) {
  return <span className="app-page-kicker">{children}</span>
}
