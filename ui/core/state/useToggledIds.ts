import { useCallback, useState } from 'react'

/** The rows of a list that are open, folded or marked. `toggle` never changes its identity. */
export function useToggledIds() {
  const [ids, setIds] = useState<ReadonlySet<string>>(new Set())
  const toggle = useCallback((id: string) => {
    setIds((current) => {
      const next = new Set(current)
      if (!next.delete(id)) next.add(id)
      return next
    })
  }, [])
  return [ids, toggle, setIds] as const
}
