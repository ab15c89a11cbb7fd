import { hasUnsavedOnScreen, mayLeaveUnsavedWork } from '../../core/dialogs/unsavedWork.ts'
import type { PageId } from '../../core/screens/place.tsx'
import type { Places } from './places.ts'

/** What a step would take away: one documents page, the screen that is open, or all there is. */
export type Going = PageId | 'screen' | 'everything'

/** The frame's one question before unsaved text would go; true when there is none in it. */
export function mayGo(places: Places, ...going: readonly Going[]): Promise<boolean> {
  return mayLeaveUnsavedWork(going.some((one) => hasUnsavedText(places, one)))
}

export function hasUnsavedPage({ pages }: Pick<Places, 'pages'>): boolean {
  return pages.some(({ isUnsaved }) => isUnsaved)
}

export function hasUnsavedText({ pages }: Places, going: Going): boolean {
  switch (going) {
    case 'screen':
      return hasUnsavedOnScreen()
    case 'everything':
      return hasUnsavedOnScreen() || hasUnsavedPage({ pages })
    default:
      return pages.some(({ id, isUnsaved }) => id === going && isUnsaved)
  }
}
