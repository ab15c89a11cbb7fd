export interface PopupSize {
  readonly width: number
  /** Without it the popup always opens below. */
  readonly height?: number
  /** Between the anchor and the popup. */
  readonly gap: number
  /** Kept free at the edges of the window. */
  readonly margin: number
}

export interface PopupPosition {
  readonly left: number
  readonly top: number
}

/** Below the anchor and in line with its right edge; above it when there is no room below. */
export function placePopup(
  anchor: Pick<DOMRectReadOnly, 'top' | 'bottom' | 'right'>,
  viewport: { readonly width: number; readonly height: number },
  { width, height = 0, gap, margin }: PopupSize,
): PopupPosition {
  const left = Math.max(margin, Math.min(anchor.right - width, viewport.width - width - margin))
  const fitsBelow = height === 0 || anchor.bottom + height + margin <= viewport.height
  return {
    left,
    top: fitsBelow ? anchor.bottom + gap : Math.max(margin, anchor.top - height - gap),
  }
}
