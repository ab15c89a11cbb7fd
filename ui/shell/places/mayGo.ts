import { mayLeaveUnsavedWork, wouldDrop } from '../../core/dialogs/unsavedWork.ts'
import type { PageId } from '../../core/screens/place.tsx'
import type { Places } from './places.ts'

/** What a step would take away: one documents page, or the screen that is open. */
export type Going = PageId | 'screen'

/** The frame's one question before unsaved text would go; true when there is none in it. */
export function mayGo(places: Places, ...going: readonly Going[]): Promise<boolean> {
  return mayLeaveUnsavedWork(going.some((one) => hasUnsavedText(places, one)))
}

export function hasUnsavedText({ pages }: Places, going: Going): boolean {
  return going === 'screen'
    ? wouldDrop(going)
    : pages.some(({ id, isUnsaved }) => id === going && isUnsaved)
}
