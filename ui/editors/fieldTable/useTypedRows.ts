import { type FormEvent, useCallback, useState } from 'react'
import { rowOf } from './rowControls.ts'

/** Each is drawn wherever one scrolls, so only the latest count. */
const MAX_ROWS = 20

/** The rows with typed text, for the element around them. A field that goes takes its undo history along. */
export function useTypedRows() {
  const [typedIds, setTypedIds] = useState<ReadonlySet<string>>(new Set())
  const onInput = useCallback(({ target, nativeEvent }: FormEvent) => {
    const id = rowOf(target)?.dataset.rowId
    if (!id || !(nativeEvent instanceof InputEvent)) return
    setTypedIds((ids) => {
      const others = [...ids].filter((other) => other !== id)
      const isLatest = [...ids].at(-1) === id
      return isLatest ? ids : new Set([...others, id].slice(-MAX_ROWS))
    })
  }, [])
  return { typedIds, onInput }
}
