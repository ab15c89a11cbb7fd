import { type RefObject, useEffect, useEffectEvent } from 'react'

/**
 * Calls `onPress` for every pointer press outside the elements. A question that lies over them is not outside: what
 * comes of its answer may be told in them.
 */
export function useOutsidePress(
  isActive: boolean,
  elements: readonly RefObject<HTMLElement | null>[],
  onPress: () => void,
): void {
  const handlePress = useEffectEvent((event: PointerEvent) => {
    const { target } = event
    const own = elements.flatMap(({ current }) => current ?? [])
    if (target instanceof Element) {
      if (own.some((element) => element.contains(target))) return
      const modal = target.closest('.app-dialog-scrim')
      if (modal && !own.some((element) => modal.contains(element))) return
    }
    onPress()
  })
  useEffect(() => {
    if (!isActive) return
    const listen = (event: PointerEvent) => handlePress(event)
    document.addEventListener('pointerdown', listen, true)
    return () => document.removeEventListener('pointerdown', listen, true)
  }, [isActive])
}
