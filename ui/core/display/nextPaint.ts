/** Ends when what was changed so far is on the screen; at once in a hidden window, which paints nothing. */
export function nextPaint(): Promise<void> {
  if (document.hidden) return Promise.resolve()
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}
