import { type ComponentType, useEffect, useState } from 'react'

/** Fetches a component's script. Its identity names the component, so it is a constant. */
export type ComponentLoader<Props> = () => Promise<ComponentType<Props>>

interface Outcome {
  readonly load: object
  readonly hasFailed: boolean
  /** In a row. */
  readonly failures: number
}

const NO_OUTCOME = { hasFailed: false, failures: 0 }
const loaded = new WeakMap<object, unknown>()

/**
 * A component whose script comes when it is first needed. Not `lazy`: that remembers a failure
 * until the page is loaded anew, and unsaved work with it; and React holds back what follows a
 * fallback for 300 ms, however soon it is there.
 */
export function useLateComponent<Props>(load: ComponentLoader<Props>) {
  const [outcome, setOutcome] = useState<Outcome | null>(null)
  const Component = loaded.get(load) as ComponentType<Props> | undefined
  const { hasFailed, failures } = outcome?.load === load ? outcome : NO_OUTCOME
  useEffect(() => {
    if (Component || hasFailed) return
    load().then(
      (component) => {
        loaded.set(load, component)
        setOutcome({ load, ...NO_OUTCOME })
      },
      () => setOutcome({ load, hasFailed: true, failures: failures + 1 }),
    )
  }, [load, Component, hasFailed, failures])
  const retry = () => {
    setOutcome({ load, hasFailed: false, failures })
    // A release renames the files: only a fresh page knows the new names. Who has unsaved text may stay.
    if (failures > 1) window.location.reload()
  }
  return { Component, hasFailed, retry }
}

/** For a component that is drawn at once when its time comes. */
export async function loadAhead<Props>(load: ComponentLoader<Props>): Promise<void> {
  loaded.set(load, await load())
}
