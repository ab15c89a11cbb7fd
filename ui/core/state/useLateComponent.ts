import { type ComponentType, useEffect, useState } from 'react'

/** Fetches a component's script. Its identity names the component, so it is a constant. */
export type ComponentLoader<Props> = () => Promise<ComponentType<Props>>

const loaded = new WeakMap<object, unknown>()

/**
 * A component whose script comes when it is first needed. Not `lazy`: that remembers a failure
 * until the page is loaded anew, and unsaved work with it.
 */
export function useLateComponent<Props>(load: ComponentLoader<Props>) {
  const [outcome, setOutcome] = useState<{ load: object; hasFailed: boolean } | null>(null)
  const Component = loaded.get(load) as ComponentType<Props> | undefined
  const hasFailed = outcome?.load === load && outcome.hasFailed
  useEffect(() => {
    if (Component || hasFailed) return
    load().then(
      (component) => {
        loaded.set(load, component)
        setOutcome({ load, hasFailed: false })
      },
      () => setOutcome({ load, hasFailed: true }),
    )
  }, [load, Component, hasFailed])
  return { Component, hasFailed, retry: () => setOutcome(null) }
}
