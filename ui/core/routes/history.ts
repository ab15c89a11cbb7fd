/**
 * The history interface tells nobody that the location changed: these raise the event that the
 * route state follows.
 */

export function pushLocation(url: string): void {
  window.history.pushState({}, '', url)
  announce()
}

export function replaceLocation(url: string): void {
  window.history.replaceState({}, '', url)
  announce()
}

function announce(): void {
  window.dispatchEvent(new PopStateEvent('popstate', { state: window.history.state }))
}
