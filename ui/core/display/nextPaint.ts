/** Ends when what was changed so far is on the screen. A hidden window paints nothing. */
export function nextPaint(): Promise<void> {
  return new Promise((resolve) => requestAnimationFrame(() => setTimeout(resolve)))
}
