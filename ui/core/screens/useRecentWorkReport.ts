import { useEffect, useEffectEvent } from 'react'
import type { RecentWorkReport } from './recentWork.ts'

/** Tells the frame what is open: at each new `occasion`, and when a reload brings another title. */
export function useRecentWorkReport(
  occasion: object | string | null,
  report: RecentWorkReport | null,
  onRecentWorkChange: (report: RecentWorkReport) => void,
): void {
  const tellFrame = useEffectEvent(() => report && onRecentWorkChange(report))
  // biome-ignore lint/correctness/useExhaustiveDependencies: another occasion or name is another report
  useEffect(() => void tellFrame(), [occasion, report?.label])
}
