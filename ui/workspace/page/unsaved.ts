import { confirmAction } from '../../core/dialogs/decisionQueue.ts'
import { mayLeaveUnsavedWork } from '../../core/dialogs/unsavedWork.ts'
import { translate } from '../../core/language/translate.ts'
import { keepUnsentText } from '../../core/state/unsentTexts.ts'
import { KINDS } from './kinds.ts'
import type { Page } from './page.ts'
import {
  type Forms,
  isCategoryKind,
  isOpened,
  type Kind,
  keyOf,
  type Open,
  type Records,
} from './pageState.ts'
import { endOfWrite } from './write.ts'

/** Whether a save would store something else than the last one did, in either mode. */
export function isUnsaved(open: Open): boolean {
  return isOpened(open) && !isSameContent(open.kind, open.form, open.saved)
}

/** The memo of a version goes with the edits that it explains, whether they are given up or stored. */
export function endVersionMemo(open: Open): void {
  if (open.kind === 'document' && isUnsaved(open)) keepUnsentText(keyOf(open), '')
}

/** Whoever leaves right after "save" is not asked about what is stored a moment later. */
const SAVE_MS = 1000

const questions = new WeakMap<Page, Promise<boolean>>()

/**
 * Asks before unsaved edits would go; true when there are none. Whoever presses twice while a save
 * runs is asked once, and the answer holds for both.
 */
export function mayDiscardEdits(page: Page): Promise<boolean> {
  const answer = questions.get(page) ?? ask(page).finally(() => questions.delete(page))
  questions.set(page, answer)
  return answer
}

async function ask(page: Page): Promise<boolean> {
  if (page.read().busy === 'save') {
    await Promise.race([endOfWrite(page), new Promise((resolve) => setTimeout(resolve, SAVE_MS))])
  }
  const { open } = page.read()
  const hasEdits = isUnsaved(open)
  return hasEdits && isCategoryKind(open.kind)
    ? confirmAction(
        translate('저장하지 않은 카테고리 변경사항이 있습니다.\n저장하지 않고 이동할까요?'),
      )
    : mayLeaveUnsavedWork(hasEdits)
}

/** Whether the two say the same, whatever their status, place and time. */
export function haveSameContent<K extends Kind>(kind: K, a: Records[K], b: Records[K]): boolean {
  const { toForm } = KINDS[kind]
  return isSameContent(kind, toForm(a), toForm(b))
}

export function isSameContent<K extends Kind>(kind: K, a: Forms[K], b: Forms[K]): boolean {
  return a === b || fingerprintOf(kind, a) === fingerprintOf(kind, b)
}

const fingerprints = new WeakMap<object, string>()

function fingerprintOf<K extends Kind>(kind: K, form: Forms[K]): string {
  const fingerprint = fingerprints.get(form) ?? JSON.stringify(KINDS[kind].toBody(form))
  fingerprints.set(form, fingerprint)
  return fingerprint
}
