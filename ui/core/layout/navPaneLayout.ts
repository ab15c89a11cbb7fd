/*
 * Holds the size rules of the navigation pane: what a stored layout may contain and how wide the
 * pane may be in a given container. Stored widths are held to the fixed limits only; the narrower
 * bounds of a container are worked out apart, so they need not alter what is stored.
 */
import { isPlainRecord } from '../isPlainRecord.ts'

export const NAV_PANE_MIN_WIDTH = 176
export const NAV_PANE_MAX_WIDTH = 480

export interface NavPaneLayout {
  /** In pixels; null leaves the width to the page. */
  readonly width: number | null
  readonly collapsed: boolean
}

export const DEFAULT_NAV_PANE_LAYOUT: NavPaneLayout = { width: null, collapsed: false }

export interface SizeBounds {
  readonly min: number
  readonly max: number
}

export function normalizeNavPaneLayout(stored: unknown): NavPaneLayout {
  if (!isPlainRecord(stored)) return DEFAULT_NAV_PANE_LAYOUT
  const { width, collapsed } = stored
  const isWidth = typeof width === 'number' && Number.isFinite(width)
  const bounds = { min: NAV_PANE_MIN_WIDTH, max: NAV_PANE_MAX_WIDTH }
  return {
    width: isWidth ? clampSize(Math.round(width), bounds) : null,
    collapsed: collapsed === true,
  }
}

/** What the pane leaves to the content beside it. */
const CONTENT_MIN_WIDTH = 320

export function navPaneWidthBounds(containerWidth: number): SizeBounds {
  const [min, share] =
    containerWidth <= 1120
      ? [NAV_PANE_MIN_WIDTH, 0.28]
      : containerWidth <= 1400
        ? [192, 0.31]
        : [220, 0.34]
  // For 1200 px the share gives 372. Below about 444 px the room for the content is the tighter
  // limit, and the clamp keeps max from falling under min.
  const room = Math.min(containerWidth - CONTENT_MIN_WIDTH, containerWidth * share)
  return { min, max: clampSize(Math.floor(room), { min, max: NAV_PANE_MAX_WIDTH }) }
}

export function clampSize(size: number, { min, max }: SizeBounds): number {
  return Math.min(Math.max(size, min), max)
}
