/*
 * Takes a draft through its course: start, save, request or withdraw a review, and delete or hide.
 * The operations look up their calls and sentences by the kind of the open draft, ask the user
 * first where work could be lost, and then run inside `write`, which gives them a turn for
 * changing the page. Since a question or a request takes time, what is open is read again or
 * checked against the turn afterwards. Answers go into the lists as well as into the open draft,
 * so both show the same record.
 */
import { confirmAction } from '../../core/dialogs/decisionQueue.ts'
import { deleteOwn } from '../../core/events/ownDeletions.ts'
import { translate } from '../../core/language/translate.ts'
import { muted } from '../../core/message.ts'
import { readCurrentUser } from '../../core/session/currentUser.ts'
import { keepUnsentText } from '../../core/state/unsentTexts.ts'
import { isEditableStatus, KINDS, toOpened, withCategory } from '../page/kinds.ts'
import { holdTurn, type Page, type Turn, tell } from '../page/page.ts'
import {
  type DraftKind,
  isCategoryKind,
  isDraft,
  keyOf,
  type Opened,
  type OpenedOf,
  type Records,
  sourcesOf,
  targetKeyOf,
} from '../page/pageState.ts'
import { takeStored } from '../page/refresh.ts'
import { findBase, followSave } from '../page/save.ts'
import { reserveShowing, showNothing, showUnasked } from '../page/show.ts'
import { isUnsaved, mayDiscardEdits } from '../page/unsaved.ts'
import { write } from '../page/write.ts'
import { asSeen, colleagueBehind, DRAFT_KINDS, draftName } from './draftKinds.ts'

/** Opens the user's draft of the official document or category that is open, or that the open draft changed. */
export async function startDraft(page: Page): Promise<void> {
  const { open } = page.read()
  // Decided by what is open, whether official or draft. From a draft, `sourcesOf` then leads back
  // to the official source, and without one there is nothing to start from.
  const kind = isCategoryKind(open.kind) ? 'category-draft' : 'document-draft'
  const { categoryId, documentId } = sourcesOf(open)
  const sourceId = kind === 'category-draft' ? categoryId : documentId
  if (sourceId === null) return
  const { start, ofSource, texts } = DRAFT_KINDS[kind]
  const username = readCurrentUser()?.username
  // Own drafts that can still be edited. One waiting for review or written by somebody else does
  // not count.
  const own = ofSource(page.lists.read(), sourceId).filter(
    ({ actorName, status }) => actorName === username && isEditableStatus(status),
  )
  // Before the call: it puts the draft on the latest version, and typed text would stay on the former.
  if (own.some(({ id }) => page.returnToText(targetKeyOf({ kind, id })))) return
  // Comes after the return to typed text, so the user is asked about discarding only when
  // something else is really about to be opened.
  if (isUnsaved(open) && !(await mayDiscardEdits(page))) return
  const showAnswer = reserveShowing(page)
  await write(page, 'start', texts.notStarted, async () => {
    const record = await start(sourceId)
    // Listed before the category is read, so the row is there even if that read fails.
    listDraft(page, kind, record)
    const stored = await withCategory(page.workspace.id, kind, record)
    await showAnswer(toOpened(stored), muted(texts.started))
  })
}

export async function saveDraft(page: Page): Promise<void> {
  const { open } = page.read()
  if (!isDraft(open)) return
  const { texts } = DRAFT_KINDS[open.kind]
  if (!isUnsaved(open)) return tell(page, muted(texts.unchanged))
  // Asked before `write` begins, so no write is running while the question waits for its answer.
  if (!(await mayChange(page, open))) return
  await write(page, 'save', texts.notSaved, async (turn) => {
    await storeForm<DraftKind>(page, turn, open)
    turn.set({ message: muted(KINDS[open.kind].saved) })
  })
}

/** Saves what is unsaved and asks for review. Gives the sentence for the dialog if it is to stay open. */
export async function requestReview(page: Page, memo: string): Promise<string | null> {
  const { open } = page.read()
  if (!isDraft(open)) return null
  const comment = memo.trim()
  if (!comment) return '검토 요청 메모를 입력해 주세요.'
  const { kind } = open
  const { texts } = DRAFT_KINDS[kind]
  // Remembered now, because after the save below the draft would no longer tell whether it had
  // been unsaved, and both the path and the final message depend on it.
  const isSavedFirst = isUnsaved(open)
  // Null means that there is no sentence to show. The user has just declined and needs no
  // explanation.
  if (isSavedFirst && !(await mayChange(page, open))) return null
  // Set inside the callback when there is nothing to review. That is not an error to `write`, so
  // it has to travel beside the failure text that `write` returns.
  let refusal: string | null = null
  const failure = await write(
    page,
    'request-review',
    '검토 요청을 보내지 못했습니다.',
    async (turn) => {
      const stored = isSavedFirst ? await storeForm<DraftKind>(page, turn, open) : open.record
      // Judged by the stored record, since the server lists the changed sections. A save made just
      // before stays made, even if the request then ends here.
      if (stored.changedSections.length === 0) {
        refusal = '변경된 내용이 없어 검토 요청을 보낼 수 없습니다.'
        return
      }
      // Stamped from `stored` and not from `open.record`: the save has moved `updatedAt` on, and
      // the old stamp would be refused.
      const record = await DRAFT_KINDS[kind].requestReview(stored.id, { comment }, asSeen(stored))
      // The memo goes only after the request was accepted, so a refused one can be sent again
      // without retyping.
      keepUnsentText(keyOf(open), '')
      takeAnswer(page, turn, kind, record, 'view')
      turn.set({
        dialog: null,
        message: muted(isSavedFirst ? texts.savedAndRequested : texts.requested),
      })
    },
  )
  return failure ?? refusal
}

export async function withdrawReviewRequest(page: Page): Promise<void> {
  if (!(await confirmedDraft(page, 'askWithdraw'))) return
  // A new official version moves the request, also while the question is open.
  const { open } = page.read()
  if (!isDraft(open)) return
  const { withdraw, texts } = DRAFT_KINDS[open.kind]
  await write(page, 'withdraw', '검토 요청을 취소하지 못했습니다.', async (turn) => {
    // The record was read after the question, so its stamp includes a refresh that came in while
    // the question was open.
    const record = await withdraw(open.record.id, asSeen(open.record))
    takeAnswer(page, turn, open.kind, record, 'edit')
    turn.set({ message: muted(texts.withdrawn) })
  })
}

/**
 * The keys double as the method names in the draft rules, which lets `rules[how]` pick the call,
 * while the values name the matching sentences.
 */
const REMOVALS = {
  delete: { question: 'askDelete', failure: 'notDeleted' },
  hide: { question: 'askHide', failure: 'notHidden' },
} as const

/** Deletes the open draft, or hides a merged one. The official document takes its place. */
export async function removeDraft(page: Page, how: keyof typeof REMOVALS): Promise<void> {
  const open = await confirmedDraft(page, REMOVALS[how].question)
  if (!open) return
  const rules = DRAFT_KINDS[open.kind]
  const { documentId, categoryId } = sourcesOf(page.read().open)
  await write(page, how, rules.texts[REMOVALS[how].failure], (turn) =>
    deleteOwn(keyOf(open), async () => {
      // The type of `hide` takes the id alone. The stamp is there for `delete`.
      await rules[how](open.record.id, asSeen(open.record))
      keepUnsentText(keyOf(open), '')
      page.lists.change((rows) => rules.unlist(rows, open.record.id))
      void page.lists.reload()
      // The user has opened something else by now. The draft is gone from the lists, and what is
      // open stays.
      if (!turn.isCurrent()) return
      if (documentId === null) return showNothing(page, categoryId)
      const showing = showUnasked(page, { kind: 'document', id: documentId })
      // Held after the reading has begun and before it is awaited. If the document cannot be
      // shown, the page is emptied only when nobody has opened anything else in the meantime.
      const reading = holdTurn(page)
      if (!(await showing) && reading.isCurrent()) showNothing(page, categoryId)
    }),
  )
}

export function listDraft<K extends DraftKind>(page: Page, kind: K, record: Records[K]): void {
  page.lists.change((rows) => DRAFT_KINDS[kind].list(rows, record))
  // The document's row counts its waiting reviews.
  void page.lists.reload()
}

interface Agreement {
  readonly turn: number
  readonly answer: Promise<boolean>
}

/**
 * Keyed weakly by page, so an entry does not keep a discarded page in memory.
 */
const agreements = new WeakMap<Page, Agreement>()

/** A draft has no history, so whoever saves a colleague's is asked, once for each opening. */
async function mayChange(page: Page, open: Opened<DraftKind>): Promise<boolean> {
  const author = colleagueBehind(open)
  if (author === null) return true
  const { turn } = page.read()
  const last = agreements.get(page)
  const question = translate(
    '{0}님의 수정본 "{1}"을 저장할까요?\n수정본에는 버전 기록이 없어 이전 내용으로 되돌릴 수 없습니다.',
    { 0: author, 1: draftName<DraftKind>(open) },
  )
  // The promise is shared and not its result. A second press while the question is open waits for
  // the same answer, and a later save in the same turn finds it already given.
  const answer = last?.turn === turn ? last.answer : confirmAction(question)
  agreements.set(page, { turn, answer })
  // Agreement counts for the opening it was given in. If something else was opened before the
  // answer, the save does not go ahead.
  if (await answer) return page.read().turn === turn
  // A refusal is forgotten, so the next attempt asks again. An agreement is kept for the turn.
  agreements.delete(page)
  return false
}

async function storeForm<K extends DraftKind>(page: Page, turn: Turn, open: OpenedOf<K>) {
  const { kind, form } = open
  const { save, list } = DRAFT_KINDS[kind]
  // The base is looked up before anything is sent, and it supplies the record whose stamps the
  // save carries.
  const base = await findBase(page, turn, open)
  const record = await followSave(turn, kind, () => form, save(base))
  page.lists.change((rows) => list(rows, record))
  // The answer may show that the draft can no longer be edited, for instance because it waits for
  // review by now. It then leaves the editor.
  if (!isEditableStatus(record.status)) {
    turn.changeOpen(kind, (now) => ({ ...now, mode: 'view' }))
  }
  return record
}

function takeAnswer<K extends DraftKind>(
  page: Page,
  turn: Turn,
  kind: K,
  record: Records[K],
  mode: OpenedOf<K>['mode'],
): void {
  listDraft(page, kind, record)
  // Applied to the draft as it is now, so that `takeStored` can weigh the answer against what was
  // typed meanwhile. The mode is set last and therefore wins.
  turn.changeOpen(kind, (now) => ({
    ...takeStored(now, { kind, record, category: null }),
    mode,
  }))
}

/** The open draft, if the user agrees and it is still open then. */
async function confirmedDraft(
  page: Page,
  question: 'askWithdraw' | 'askDelete' | 'askHide',
): Promise<OpenedOf<DraftKind> | null> {
  const { open } = page.read()
  if (!isDraft(open)) return null
  // Held before the question opens, because only then can the last line tell whether the same
  // opening is still on the page.
  const turn = holdTurn(page)
  const author = colleagueBehind(open)
  const [first = '', ...more] = DRAFT_KINDS[open.kind].texts[question]
  // The name goes into the first line, a colleague's name gets a line of its own, and the
  // explanations follow. An own draft has no author line.
  const lines = [
    translate(first, { 0: draftName<DraftKind>(open) }),
    ...(author === null ? [] : [translate('작성자: {0}', { 0: author })]),
    ...more.map((line) => translate(line)),
  ]
  // Hiding sounds harmless, but edits that the merge overtook go with the form.
  if (question === 'askHide' && isUnsaved(open)) {
    lines.push(translate('저장하지 않은 변경사항은 사라집니다.'))
  }
  // The turn is checked after the answer. A yes given for a draft that has been left meanwhile
  // yields null, as a no does.
  return (await confirmAction(lines.join('\n'))) && turn.isCurrent() ? open : null
}
