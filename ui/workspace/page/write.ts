import { errorText } from '../../core/errorText.ts'
import { failed, NO_MESSAGE } from '../../core/message.ts'
import { holdTurn, markStale, type Page, type Turn } from './page.ts'
import {
  isOpened,
  keyOf,
  type NavigationOperation,
  type NavigationState,
  type Operation,
} from './pageState.ts'

type Task = (turn: Turn) => Promise<void>

const lastWrites = new WeakMap<Page, Promise<unknown>>()

/** Ends when the last write has its answer. */
export async function endOfWrite(page: Page): Promise<void> {
  await lastWrites.get(page)
}

/**
 * Runs one operation on the open thing, one at a time. The task shows its answer through the turn,
 * so that a late one changes only the lists. Gives the sentence of a failure, else null.
 */
export async function write(
  page: Page,
  operation: Operation,
  failureText: string,
  task: Task,
): Promise<string | null> {
  if (page.read().busy !== null) return null
  const writing = run(page, operation, failureText, task)
  lastWrites.set(page, writing)
  return writing
}

async function run(
  page: Page,
  operation: Operation,
  failureText: string,
  task: Task,
): Promise<string | null> {
  const turn = holdTurn(page)
  turn.set({ busy: operation, message: NO_MESSAGE })
  try {
    await task(turn)
    const { open, isStale } = page.read()
    if (turn.isCurrent() && isOpened(open) && !isStale) page.onLost(keyOf(open), null)
    // The user may have left, and come back to what was there before the write.
    if (!turn.isCurrent() && operation === 'save') markStale(page)
    return null
  } catch (error) {
    const failure = errorText(error, failureText)
    // It may have been done all the same: only the answer was lost.
    if (turn.isCurrent()) turn.set({ message: failed(failure), isStale: true })
    else tellNavigation(page, failure)
    return failure
  } finally {
    turn.set({ busy: null })
  }
}

/** Runs an operation of the navigation pane, whose status tells of a failure. Null after one. */
export async function writeFromNavigation<Answer>(
  page: Page,
  operation: NavigationOperation,
  failureText: string,
  task: () => Promise<Answer>,
): Promise<Answer | null> {
  if (page.read().navigation.running.includes(operation)) return null
  changeNavigation(page, ({ running }) => ({ running: [...running, operation], failure: '' }))
  try {
    return await task()
  } catch (error) {
    tellNavigation(page, errorText(error, failureText))
    return null
  } finally {
    changeNavigation(page, ({ running }) => ({
      running: running.filter((other) => other !== operation),
    }))
  }
}

/** An empty text takes the last failure away. */
export function tellNavigation(page: Page, failure: string): void {
  changeNavigation(page, () => ({ failure }))
}

function changeNavigation(page: Page, change: (now: NavigationState) => Partial<NavigationState>) {
  page.update((state) => ({
    ...state,
    navigation: { ...state.navigation, ...change(state.navigation) },
  }))
}
