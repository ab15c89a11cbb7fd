import { PlaceholderScreen } from '../core/components/PlaceholderScreen.tsx'
import { useTranslator } from '../core/language/useAppLanguage.ts'
import type { RecentWorkInputs } from '../core/screens/recentWork.ts'

interface ReviewCenterPageProps extends RecentWorkInputs {
  /** Hears how many requests wait, after each load. */
  readonly onReviewDraftCountChange: (count: number) => void
}

export function ReviewCenterPage(_inputs: ReviewCenterPageProps) {
  const translate = useTranslator()
  return <PlaceholderScreen name={translate('변경 검토')} />
}
