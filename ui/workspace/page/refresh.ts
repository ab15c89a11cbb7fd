import { flushSync } from 'react-dom'
import { endOfSyllable } from '../../core/keyboard/endOfSyllable.ts'
import { failed, muted, NO_MESSAGE } from '../../core/message.ts'
import { isEditableStatus, KINDS, readStored, readToOpen, toOpened } from './kinds.ts'
import { holdTurn, markStale, type Page } from './page.ts'
import {
  isOpened,
  type Kind,
  type Open,
  type OpenedOf,
  type PageState,
  type Records,
  type StoredOf,
  targetKeyOf,
  targetOf,
} from './pageState.ts'
import { tellLoss, unreadable } from './show.ts'
import { endVersionMemo, haveSameContent, isSameContent, isUnsaved } from './unsaved.ts'

const NOT_CHECKED = failed('최신 문서를 확인하지 못했습니다.')

/** A read or write under way will bring an answer of its own, and the refresh comes after it. */
export function isRefreshDue({ isStale, busy, openDialogs, open }: PageState): boolean {
  return isStale && busy === null && openDialogs === 0 && open.kind !== 'loading'
}

/** The last reading of the open thing failed. */
export function isUnread({ open, message }: PageState): boolean {
  return open.kind === 'failed' || message === NOT_CHECKED
}

/** Reads the open thing again, without a sign unless the answer differs. */
export async function refresh(page: Page): Promise<void> {
  const turn = holdTurn(page)
  const { open: before, isReopened } = page.read()
  const target = targetOf(before)
  turn.set({ isStale: false, isReopened: false })
  if (!target) return

  // After each approval, all windows with a draft of it would else change theirs.
  const isOpening = !isOpened(before) || (isReopened && !isUnsaved(before))
  const read = isOpening ? readToOpen : readStored
  const outcome = await read(page.workspace.id, target).then(
    (stored) => ({ stored }),
    (failure: unknown) => ({ failure }),
  )
  // Of a memo, for one, which is no edit of the form.
  await endOfSyllable('.docs-work-area')
  if (!turn.isCurrent()) return
  const { open, busy, openDialogs, message } = page.read()
  // The answer may be older than what a write or another refresh has brought since.
  if (busy !== null || openDialogs > 0 || recordOf(open) !== recordOf(before)) {
    return markStale(page)
  }

  if ('stored' in outcome) {
    if (!isHistory(outcome.stored)) page.onLost(targetKeyOf(target), null)
    if (isOpened(open)) {
      // At once: the next key would go to an editor whose form was replaced.
      flushSync(() => turn.changeOpen(target.kind, (now) => takeStored(now, outcome.stored)))
    } else turn.set({ open: toOpened(outcome.stored) as Open })
    if (message === NOT_CHECKED) turn.set({ message: NO_MESSAGE })
    const now = page.read().open
    if (isSavedAfterAll(open, now)) {
      const isDone = !isUnsaved(now)
      if (isDone) endVersionMemo(open)
      turn.set({ message: isDone ? muted(KINDS[target.kind].saved) : NO_MESSAGE })
    }
  } else if (!isOpened(open)) {
    turn.set({ open: unreadable(target, outcome.failure) })
  } else if (!tellLoss(page, target, outcome.failure) && message.tone !== 'error') {
    // The reason of a failed save says more.
    turn.set({ message: NOT_CHECKED })
  }
}

/** What was decided on outlives its document: the frame would take it for lost again, without end. */
function isHistory({ record }: StoredOf<Kind>): boolean {
  return 'isOpen' in record && !record.isOpen
}

/** The open thing after an answer that does not stem from a save of its form. */
export function takeStored<K extends Kind>(open: OpenedOf<K>, answer: StoredOf<K>): OpenedOf<K> {
  const { kind, record } = answer
  const category = answer.category ?? open.category
  if (JSON.stringify([record, category]) === JSON.stringify([open.record, open.category])) {
    return open
  }
  const { draftOf, toForm } = KINDS[kind]
  const news = draftOf(record)?.news
  const mode = news && !isEditableStatus(news.status) ? 'view' : open.mode
  const kept = { ...open, category, mode }
  const hasEdits = isUnsaved(open as Open)
  const seen = hasEdits ? onSameVersion(record, open.record) : record
  if (haveSameContent(kind, record, open.record)) return { ...kept, record: seen }
  if (hasEdits) {
    const stored = [open.form, ...open.sent].find((form) =>
      isSameContent(kind, form, toForm(record)),
    )
    if (stored) return { ...kept, record: seen, saved: stored, sent: [] }
    // The record stays the one that the edits began from, so that their save is refused.
    return news ? { ...kept, record: { ...open.record, ...news } } : kept
  }
  const form = toForm(record)
  return { ...kept, record, form, saved: form, sent: [], formKey: open.formKey + 1 }
}

/**
 * Edits stay on the official version that they began from, also where another window has put the draft on a later one:
 * whoever takes their own words back there would else undo what was approved.
 */
function onSameVersion<K extends Kind>(record: Records[K], former: Records[K]): Records[K] {
  return 'sourceVersionId' in former
    ? { ...record, sourceVersionId: former.sourceVersionId }
    : record
}

/** What was stored is deleted, so that all of the form is unsaved, and answers that are on their way are outdated. */
export function forgetStored(page: Page): void {
  const { open } = page.read()
  if (isOpened(open)) {
    holdTurn(page).changeOpen<Kind>(open.kind, (now) => ({
      ...now,
      record: { ...now.record },
      saved: KINDS[now.kind].blank,
    }))
  }
}

/** The answer to the save was lost, but not what it sent. */
function isSavedAfterAll(before: Open, now: Open): boolean {
  return isOpened(before) && isOpened(now) && now.form === before.form && now.saved !== before.saved
}

function recordOf(open: Open): object | null {
  return isOpened(open) ? open.record : null
}
