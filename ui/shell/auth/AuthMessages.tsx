import { Banner } from '../../core/components/Banner.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { Problem } from './problem.ts'

export function AuthMessages({
  notice = '',
  problem,
  keepsRoom = false,
}: {
  readonly notice?: string
  readonly problem: Problem | null
  /** The button below stays under the pointer when a problem appears. */
  readonly keepsRoom?: boolean
}) {
  useAppLanguage()
  const panel = problem && <Banner tone="danger">{translate(problem.text)}</Banner>
  return (
    <>
      {notice && <Banner>{translate(notice)}</Banner>}
      {keepsRoom ? <div className="auth-problem-room">{panel}</div> : panel}
    </>
  )
}
