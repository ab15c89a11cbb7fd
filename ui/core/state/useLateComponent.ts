import { type ComponentType, useEffect, useState } from 'react'

/** Fetches a component's script. Its identity names the component, so it is a constant. */
export type ComponentLoader<Props> = () => Promise<ComponentType<Props>>

interface Outcome {
  readonly load: object
  readonly failure?: unknown
  /** In a row. */
  readonly failures: number
}

const NO_OUTCOME = { failure: undefined, failures: 0 }
const loaded = new WeakMap<object, unknown>()

/**
 * A component whose script comes when it is first needed. Not `lazy`: that remembers a failure
 * until the page is loaded anew, and unsaved work with it; and React holds back what follows a
 * fallback for 300 ms, however soon it is there.
 */
export function useLateComponent<Props>(load: ComponentLoader<Props>) {
  const [outcome, setOutcome] = useState<Outcome | null>(null)
  const Component = loaded.get(load) as ComponentType<Props> | undefined
  const { failure, failures } = outcome?.load === load ? outcome : NO_OUTCOME
  const hasFailed = failure !== undefined
  useEffect(() => {
    if (Component || hasFailed) return
    load().then(
      (component) => {
        loaded.set(load, component)
        setOutcome({ load, failures: 0 })
      },
      (error: unknown) => setOutcome({ load, failure: error, failures: failures + 1 }),
    )
  }, [load, Component, hasFailed, failures])
  const retry = () => {
    setOutcome({ load, failures })
    // A release renames the files: only a fresh page knows the new names. Who has unsaved text may stay.
    if (failures > 1) window.location.reload()
  }
  return { Component, hasFailed, failure, retry }
}

/** For a whole page or screen: the error boundary around it tells of a failure, and lets the user try again. */
export function useLatePage<Props>(load: ComponentLoader<Props>) {
  const { Component, hasFailed, failure } = useLateComponent(load)
  if (hasFailed) throw failure
  return Component
}

/** For a component that is drawn at once when its time comes. */
export async function loadAhead<Props>(load: ComponentLoader<Props>): Promise<void> {
  loaded.set(load, await load())
}
