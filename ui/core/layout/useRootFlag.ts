import { useLayoutEffect } from 'react'

/**
 * Sets an attribute of `<html>` for styles that lie outside the component. With `:root:has(…)`
 * the browser would search the whole page again whenever an element comes or goes.
 */
export function useRootFlag(attribute: `data-${string}`, isSet: boolean): void {
  useLayoutEffect(() => {
    if (!isSet) return
    document.documentElement.setAttribute(attribute, '')
    return () => document.documentElement.removeAttribute(attribute)
  }, [attribute, isSet])
}
