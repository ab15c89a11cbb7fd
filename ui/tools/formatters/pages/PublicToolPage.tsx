import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '../../../core/components/Badge.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { PassingMessage } from '../../../core/state/usePassingMessage.ts'
import { ToolFeedback } from '../parts/ToolFeedback.tsx'
import './PublicToolPage.css'

/** How a page presents itself, as Korean source texts. */
export interface ToolIntroduction {
  readonly chip: string
  readonly keywords: readonly string[]
  readonly heading: string
  readonly lead: string
  readonly badges: readonly { readonly label: string; readonly icon: LucideIcon }[]
}

interface PublicToolPageProps {
  readonly introduction: ToolIntroduction
  readonly message: PassingMessage
  readonly editor: ReactNode
  /** The cards of the side column. */
  readonly children: ReactNode
}

export const PAGE_EDITOR_HEIGHT = 'clamp(28rem, calc(100vh - 16rem), 64rem)'

export function PublicToolPage({
  introduction: { chip, keywords, heading, lead, badges },
  message,
  editor,
  children,
}: PublicToolPageProps) {
  const t = useTranslator()
  return (
    <div className="app-tools-page">
      <div className="app-tools-intro">
        <div>
          <div className="app-tools-tags">
            <Badge tone="accent">{chip}</Badge>
            {keywords.slice(0, 4).map((keyword) => (
              <Badge key={keyword} tone="outline" className="is-wide-only">
                {t(keyword)}
              </Badge>
            ))}
          </div>
          <h1>{t(heading)}</h1>
          <p>{t(lead)}</p>
        </div>
        <div className="app-tools-intro-end">
          <div className="app-tools-tags">
            {badges.map((badge) => (
              <Badge key={badge.label}>
                <badge.icon />
                {t(badge.label)}
              </Badge>
            ))}
          </div>
          <ToolFeedback message={message} />
        </div>
      </div>
      <div className="app-tools-area">
        {editor}
        <div className="app-tools-cards">{children}</div>
      </div>
    </div>
  )
}
