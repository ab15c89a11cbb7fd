import { useEffect, useRef, useState } from 'react'
import { Formatter } from './Formatter.ts'
import { emptyResultOf, type FormatOptions, type FormatOrder, type ResultOf } from './orders.ts'

export interface Formatted<Result> {
  /** The newest answer; while `isChecking`, that of an earlier text. */
  readonly result: Result
  readonly isChecking: boolean
  /** Acts on the answer for this very text: now, or when it comes, unless the text changes first. */
  readonly withResult: (act: (result: Result) => void) => void
}

/** What the worker says about a text. Other `options` are another object. */
export function useFormatted<Options extends FormatOptions>(
  text: string,
  options: Options,
): Formatted<ResultOf<Options>> {
  type Result = ResultOf<Options>
  const formatter = useFormatter()
  const [answer, setAnswer] = useState<(FormatOrder<Options> & { result: Result }) | null>(null)
  const waitingAct = useRef<(result: Result) => void>(null)
  const isAnswered = answer?.text === text && answer.options === options

  useEffect(() => {
    if (isAnswered) return
    if (text === '') return setAnswer({ text, options, result: emptyResultOf(options) })
    const pause = setTimeout(async () => {
      const result = await formatter.format({ text, options })
      const act = waitingAct.current
      setAnswer({ text, options, result })
      act?.(result)
    }, typingPauseMs({ text, options }))
    return () => {
      clearTimeout(pause)
      formatter.cancel()
      waitingAct.current = null
    }
  }, [formatter, text, options, isAnswered])

  const result = answer && text !== '' ? answer.result : emptyResultOf(options)
  const isChecking = !isAnswered && text !== ''
  return {
    result,
    isChecking,
    withResult: (act) => {
      if (isChecking) waitingAct.current = act
      else act(result)
    },
  }
}

/**
 * A browser lets an ended worker go on for two seconds. Long runs that began at every key would
 * pile up, and their memory would take the page down.
 */
function typingPauseMs({ text, options }: FormatOrder): number {
  const isSlow = options.kind === 'sql'
  return 150 + (isSlow ? Math.min(text.length / 500, 2000) : 0)
}

/** A formatter that ends with the component. */
export function useFormatter(): Formatter {
  const [formatter] = useState(() => new Formatter())
  useEffect(() => () => formatter.end(), [formatter])
  return formatter
}
