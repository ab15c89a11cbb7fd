import {
  type ComponentType,
  type ReactElement,
  useInsertionEffect,
  useMemo,
  useRef,
  useState,
} from 'react'
import { hasSameMembers } from '../hasSameMembers.ts'

/** The component with these inputs, drawn anew only when one that is no function differs. */
export function useSteadyElement<Inputs extends object>(
  Component: ComponentType<Inputs>,
  inputs: Inputs,
): ReactElement {
  const steady = useSteadyInputs(inputs)
  return useMemo(() => <Component {...steady} />, [Component, steady])
}

/**
 * The same record for as long as its values are the same. Each function in it keeps its identity
 * and calls the one given last, so it serves handlers and effects, but not drawing.
 */
export function useSteadyInputs<Inputs extends object>(inputs: Inputs): Inputs {
  const committed = useRef<{ given: Inputs; steady: Inputs }>(null)
  const [relays] = useState(() => new Map<string, unknown>())
  const relayOf = (name: string) => {
    if (!relays.has(name)) {
      relays.set(name, (...values: unknown[]) => {
        const callback: unknown = Reflect.get(committed.current?.given ?? inputs, name)
        return typeof callback === 'function' ? callback(...values) : undefined
      })
    }
    return relays.get(name)
  }

  const next = Object.fromEntries(
    Object.entries(inputs).map(([name, value]) => [
      name,
      typeof value === 'function' ? relayOf(name) : value,
    ]),
  ) as Inputs
  const before = committed.current?.steady
  const steady = before && hasSameMembers(before, next) ? before : next
  // Earlier than any effect of a child.
  useInsertionEffect(() => {
    committed.current = { given: inputs, steady }
  })
  return steady
}
