import { motionDurationMs } from '../../../core/display/motion.ts'

export type Box = Pick<DOMRect, 'left' | 'top' | 'width' | 'height'>

/** Where the pointer holds the image. */
export const HOLD = { x: 24, y: 16 }

/** What follows the pointer: the mark and title of the row, on a card that lies out of sight. */
export function addDragImage(row: HTMLElement): HTMLElement {
  const image = document.createElement('div')
  image.className = 'docs-drag-image'
  image.inert = true
  image.style.width = `${clamp(row.offsetWidth, 210, 300)}px`
  const parts = row.querySelectorAll('.app-tree-main > :not(.app-tree-grip, .app-tree-dot)')
  image.append(...[...parts].map((part) => part.cloneNode(true)))
  return document.body.appendChild(image)
}

/** Carries a copy of the image from the pointer to its place. Answers with what ends it early. */
export function fly(image: HTMLElement, pointer: { x: number; y: number }, to: Box): () => void {
  const prefersNoMotion = motionDurationMs('--ui-motion-disclosure', 0) === 0
  if (prefersNoMotion) return () => {}
  const copy = document.body.appendChild(image.cloneNode(true) as HTMLElement)
  copy.style.inset = '0 auto auto 0'
  const from = `${pointer.x - HOLD.x}px ${pointer.y - HOLD.y}px`
  const top = to.top + Math.max(0, (to.height - image.offsetHeight) / 2)
  const scale = clamp(to.width / image.offsetWidth, 0.82, 0.96)
  const remove = () => copy.remove()
  copy
    .animate(
      [
        { translate: from, opacity: 0.97, rotate: '-1deg', scale: 1.015 },
        { translate: `${to.left}px ${top}px`, opacity: 0.18, rotate: '0deg', scale },
      ],
      { duration: 230, easing: 'cubic-bezier(.2, .82, .2, 1)', fill: 'both' },
    )
    .finished.then(remove, remove)
  return remove
}

function clamp(value: number, min: number, max: number): number {
  return Math.min(max, Math.max(min, value))
}
