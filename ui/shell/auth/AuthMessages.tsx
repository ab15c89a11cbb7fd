import { useState } from 'react'
import { Banner } from '../../core/components/Banner.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { Problem } from './problem.ts'

export function AuthMessages({
  notice = '',
  problem,
  isBusy,
}: {
  readonly notice?: string
  readonly problem: Problem | null
  /** The next try has begun: the button below would jump up now, and down again with its answer. */
  readonly isBusy: boolean
}) {
  useAppLanguage()
  const [last, setLast] = useState({ notice, problem, unfolds: false })
  const isOutdated = isBusy && !notice && !problem
  if (!isOutdated && (last.notice !== notice || last.problem !== problem)) {
    setLast({ notice, problem, unfolds: !last.notice && !last.problem })
  }
  const className = joinClassNames(isOutdated && 'is-outdated', last.unfolds && 'is-unfolding')
  return (
    <>
      {last.notice && <Banner className={className}>{translate(last.notice)}</Banner>}
      {last.problem && (
        <Banner tone="danger" className={className}>
          {translate(last.problem.text)}
        </Banner>
      )}
    </>
  )
}
