import { type RefObject, useEffect, useEffectEvent } from 'react'

/** Calls `onPress` for every pointer press that hits none of the elements. */
export function useOutsidePress(
  isActive: boolean,
  elements: readonly RefObject<HTMLElement | null>[],
  onPress: () => void,
): void {
  const handlePress = useEffectEvent((event: PointerEvent) => {
    const target = event.target
    if (target instanceof Node && elements.some(({ current }) => current?.contains(target))) return
    onPress()
  })
  useEffect(() => {
    if (!isActive) return
    const listen = (event: PointerEvent) => handlePress(event)
    document.addEventListener('pointerdown', listen, true)
    return () => document.removeEventListener('pointerdown', listen, true)
  }, [isActive])
}
