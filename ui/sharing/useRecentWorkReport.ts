import { useEffect, useEffectEvent } from 'react'
import type { RecentWorkReport } from '../core/screens/recentWork.ts'
import type { TreeChoice } from '../editors/published/useTreeReading.ts'

/** Tells the frame what is open: after each choice, and when a new version brings another title. */
export function useRecentWorkReport(
  choice: TreeChoice | null,
  report: RecentWorkReport | null,
  onRecentWorkChange: (report: RecentWorkReport) => void,
): void {
  const tellFrame = useEffectEvent(() => report && onRecentWorkChange(report))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another choice or name is another report
  useEffect(() => void tellFrame(), [choice, report?.label])
}
