import type { Id } from '../../../contract/api/common.ts'
import { nextPaint } from '../../core/display/nextPaint.ts'
import { errorText } from '../../core/errorText.ts'
import { refusalOf } from '../../core/http/refusalOf.ts'
import { type Message, NO_MESSAGE } from '../../core/message.ts'
import { lossOf } from '../../core/screens/lossOf.ts'
import { isBeingCreated } from '../lists/listIndexes.ts'
import { KINDS, readToOpen, toOpened } from './kinds.ts'
import { holdTurn, markReopened, type Page } from './page.ts'
import {
  isCategoryKind,
  isOpened,
  isSameTarget,
  type Kind,
  NOTHING,
  type Open,
  type OpenedOf,
  type Target,
  targetKeyOf,
  targetOf,
  withOpen,
} from './pageState.ts'
import { endVersionMemo, isUnsaved, mayDiscardEdits } from './unsaved.ts'
import { tellNavigation } from './write.ts'

/** Opens the target as the user asks. False when edits were kept, or something else came first. */
export async function show(page: Page, target: Target): Promise<boolean> {
  if (isBeingCreated(target)) return false
  const { open } = page.read()
  if (isOpened(open) && isSameTarget(targetOf(open), target)) {
    const isAsItOpens = !isUnsaved(open) && open.mode === toOpened(open).mode
    if (isAsItOpens || isCategoryKind(open.kind)) {
      markReopened(page)
      return true
    }
  }
  if (page.returnToText(targetKeyOf(target))) return false
  if (isUnsaved(open) && !(await mayDiscardEdits(page))) return false
  // Whoever goes on has read why the last step failed.
  tellNavigation(page, '')
  return showUnasked(page, target, { keepsFormer: true })
}

/** For a step that the user has agreed to already. */
export async function showUnasked(
  page: Page,
  target: Target,
  { keepsFormer = false } = {},
): Promise<boolean> {
  replaceOpen(page, { kind: 'loading', target, keepsFormer })
  const turn = holdTurn(page)
  // A kept answer shows at once; what is heard of it later is a matter for the refresh.
  const lookAgain = () => turn.set({ isStale: true })
  try {
    const options = { onRevalidated: lookAgain, onRevalidationError: lookAgain }
    const [stored] = await Promise.all([
      readToOpen(page.workspace.id, target, options),
      // The pressed row is marked first: a kept answer would be drawn within the press.
      keepsFormer && nextPaint(),
    ])
    if (!turn.isCurrent()) return false
    page.onLost(targetKeyOf(target), null)
    turn.set({ open: toOpened(stored) as Open })
    return true
  } catch (failure) {
    turn.set({ open: unreadable(target, failure) })
    if (turn.isCurrent()) tellLoss(page, target, failure)
    return false
  }
}

export function showNothing(page: Page, categoryId: Id | null = null): void {
  replaceOpen(page, { kind: 'nothing', categoryId })
}

/**
 * For a call whose answer is to be shown; take it before the call. It shows nothing once something
 * else was opened, and asks only about edits that were made since.
 */
export function reserveShowing(page: Page) {
  const turn = holdTurn(page)
  const formOf = ({ open } = page.read()) => (isOpened(open) ? open.form : null)
  const formBefore = formOf()
  return async <K extends Kind>(opened: OpenedOf<K>, message: Message = NO_MESSAGE) => {
    if (!turn.isCurrent()) return
    const target = { kind: opened.kind, id: opened.record.id }
    const isThere = isSameTarget(targetOf(page.read().open), target)
    if (!isThere && page.returnToText(targetKeyOf(target))) return
    if (formOf() !== formBefore && !((await mayDiscardEdits(page)) && turn.isCurrent())) return
    replaceOpen(page, opened as Open, message)
  }
}

function replaceOpen(page: Page, open: Open, message = NO_MESSAGE) {
  endVersionMemo(page.read().open)
  page.update((state) => ({ ...withOpen(state, open), message }))
}

/** False when the failure says nothing about the target itself. */
export function tellLoss(page: Page, target: Target, failure: unknown): boolean {
  const loss = lossOf(failure)
  if (loss) page.onLost(targetKeyOf(target), loss)
  return loss !== null
}

type ReadDraft = `GET /api/${'drafts' | 'category-drafts'}/:draftId`

/** What stands in the place of a target that could not be read. */
export function unreadable(target: Target, failure: unknown): Open {
  const isWithoutDrafts = refusalOf<ReadDraft, true>(failure, {
    DRAFTS_FORBIDDEN: true,
    CATEGORY_DRAFTS_FORBIDDEN: true,
  })
  if (isWithoutDrafts) return NOTHING
  return { kind: 'failed', target, failure: errorText(failure, KINDS[target.kind].readFailure) }
}
