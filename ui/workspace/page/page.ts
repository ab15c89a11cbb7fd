import type { Workspace } from '../../../contract/api/workspaces.ts'
import type { Message } from '../../core/message.ts'
import type { EndpointTestSeed } from '../../core/screens/endpointTestSeed.ts'
import type { Loss } from '../../core/screens/place.tsx'
import type { ListsStore } from '../lists/listsStore.ts'
import type { Kind, Open, OpenedOf, PageDialog, PageState } from './pageState.ts'

/** What every operation works on. It keeps its identity while the workspace does. */
export interface Page {
  readonly workspace: Workspace
  readonly lists: ListsStore
  /** The state as it is by now, also after a wait. */
  readonly read: () => PageState
  readonly update: (change: (state: PageState) => PageState) => void
  readonly openEndpointTest: (seed: EndpointTestSeed) => void
  /** Has the frame decide what becomes of the page, whose target is lost, or with null is there after all. */
  readonly onLost: (targetKey: string, loss: Loss | null) => void
  /** To be asked before anything opens: true when another page holds typed text of it and comes on top. */
  readonly returnToText: (targetKey: string) => boolean
}

/** The page for as long as nothing else is opened; from then on nothing here has an effect. */
export interface Turn {
  readonly isCurrent: () => boolean
  readonly set: (members: Partial<PageState>) => void
  readonly changeOpen: <K extends Kind>(kind: K, change: (open: OpenedOf<K>) => OpenedOf<K>) => void
}

export function holdTurn(page: Page): Turn {
  const { turn } = page.read()
  const isCurrent = () => page.read().turn === turn
  const set: Turn['set'] = (members) => {
    if (isCurrent()) page.update((state) => ({ ...state, ...members }))
  }
  return {
    isCurrent,
    set,
    changeOpen<K extends Kind>(kind: K, change: (open: OpenedOf<K>) => OpenedOf<K>) {
      const { open } = page.read()
      if (!isCurrent() || open.kind !== kind) return
      // The compiler cannot tell that a generic kind names one member of the union.
      const changed = change(open as OpenedOf<K>) as Open
      if (changed !== open) set({ open: changed })
    },
  }
}

/** Has the open thing read again as soon as nothing else is under way. */
export function markStale(page: Page): void {
  page.update((state) => (state.isStale ? state : { ...state, isStale: true }))
}

/** The same for what the user opens while it is open. */
export function markReopened(page: Page): void {
  page.update((state) => ({ ...state, isStale: true, isReopened: true }))
}

/** Notes an open dialog of the editor, until the returned function is called. */
export function noteOpenDialog(page: Page): () => void {
  const turn = holdTurn(page)
  const add = (count: number) => turn.set({ openDialogs: page.read().openDialogs + count })
  add(1)
  return () => add(-1)
}

/** Into the status line of the open thing. */
export function tell(page: Page, message: Message): void {
  page.update((state) => ({ ...state, message }))
}

export function openDialog(page: Page, dialog: PageDialog): void {
  page.update((state) => ({ ...state, dialog }))
}

export function closeDialog(page: Page): void {
  page.update((state) => ({ ...state, dialog: null }))
}
