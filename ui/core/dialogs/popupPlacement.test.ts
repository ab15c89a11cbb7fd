import { expect, it } from 'vitest'
import { placePopup } from './popupPlacement.ts'

const MENU = { width: 208, height: 118, gap: 4, margin: 8 }
const INBOX = { width: 400, gap: 10, margin: 16 }

it.each([
  ['below, right edges in line', MENU, { top: 100, bottom: 128, right: 600 }, [392, 132]],
  ['above when there is no room below', MENU, { top: 700, bottom: 728, right: 600 }, [392, 578]],
  ['inside the right edge', MENU, { top: 100, bottom: 128, right: 1000 }, [784, 132]],
  ['inside the left edge', MENU, { top: 100, bottom: 128, right: 40 }, [8, 132]],
  [
    'inside the top edge',
    { ...MENU, height: 780 },
    { top: 100, bottom: 128, right: 600 },
    [392, 8],
  ],
  ['always below without a height', INBOX, { top: 700, bottom: 790, right: 990 }, [584, 800]],
])('places a popup %s', (_case, size, anchor, [left, top]) => {
  expect(placePopup(anchor, { width: 1000, height: 800 }, size)).toEqual({ left, top })
})
