import {
  ChevronRight,
  FilePenLine,
  FileText,
  GitBranch,
  GitPullRequestArrow,
  Inbox,
  type LucideIcon,
  Share2,
} from 'lucide-react'
import type { DashboardActivity, DashboardActivityType } from '../../../contract/api/dashboard.ts'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { isMenuOffered } from '../../core/workspaces/access.ts'

const ICONS: Readonly<Partial<Record<DashboardActivityType, LucideIcon>>> = {
  git: GitBranch,
  review: GitPullRequestArrow,
  draft: FilePenLine,
  shared: Share2,
  received: Inbox,
  request: Inbox,
}

/** A button, where the user may open the menu that the activity belongs to. */
export function DashboardActivityRow({ activity }: { readonly activity: DashboardActivity }) {
  const t = useTranslator()
  const { user, workspace, navigate } = useScreenContext()
  const { type, tone, label, timestamp, title, note, destination } = activity
  const Icon = ICONS[type] ?? FileText
  const content = (
    <>
      <span className="app-dashboard-chip" data-tone={tone}>
        <Icon />
      </span>
      <span className="app-dashboard-row-text">
        <RowFact>
          {t(label)} · <time dateTime={timestamp}>{formatSeoulDateTime(timestamp)}</time>
        </RowFact>
        <RowName truncated>{title}</RowName>
        <span className="app-dashboard-activity-note">{t(note)}</span>
      </span>
    </>
  )
  return isMenuOffered(destination, workspace, user) ? (
    <button type="button" className="app-dashboard-row" onClick={() => navigate(destination)}>
      {content}
      <ChevronRight />
    </button>
  ) : (
    <div className="app-dashboard-row">{content}</div>
  )
}
