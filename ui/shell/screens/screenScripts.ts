import { type ComponentType, useEffect, useState } from 'react'
import type { Screen } from '../../core/screens/announceScreen.ts'

const components = new WeakMap<Screen, ComponentType<object>>()

export function componentOf(screen: Screen): ComponentType<object> | undefined {
  return components.get(screen)
}

export async function loadScreen(screen: Screen): Promise<ComponentType<object>> {
  const component = await screen.load()
  components.set(screen, component)
  return component
}

/** Loads the screen, and says whether that is still under way. */
export function useIsAwaited(screen: Screen): boolean {
  const [tried, setTried] = useState<Screen | null>(null)
  useEffect(() => {
    if (componentOf(screen)) return
    const end = () => setTried(screen)
    // The screen's own place tries again, and tells of a failure.
    loadScreen(screen).then(end, end)
  }, [screen])
  return !componentOf(screen) && tried !== screen
}
