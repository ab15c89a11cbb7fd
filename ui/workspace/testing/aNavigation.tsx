import { act, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { expect } from 'vitest'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { stubBackend } from '../../core/testing/stubBackend.ts'
import { DocsNavigation } from '../DocsNavigation.tsx'
import { WorkspaceLists } from '../lists/WorkspaceLists.tsx'
import type { NavigationInputs } from '../navigationInputs.ts'
import type { Page } from '../page/page.ts'
import { draftSourceOf, type Target, targetOf } from '../page/pageState.ts'
import { rightsOf } from '../page/rights.ts'
import { show } from '../page/show.ts'
import { usePage } from '../page/usePage.ts'

type Shown = Partial<Pick<NavigationInputs, 'mode' | 'revealKey'>> & {
  /** Behind another menu. */
  readonly isHidden?: boolean
}

const doNothing = () => {}

/** The pane of a real page in workspace 1, once its lists are read. Lists not given are empty. */
export async function aNavigation(
  answers: Record<string, unknown>,
  workspace: Partial<Workspace> = { scope: 'PERSONAL' },
  shown: Shown = {},
) {
  invalidateApiReadCache()
  const lists = ['categories', 'documents', 'drafts', 'category-drafts']
  const backend = stubBackend({
    ...Object.fromEntries(lists.map((list) => [`GET /api/workspaces/1/${list}`, []])),
    ...answers,
  })
  const context = { user: aUser(), workspace: aWorkspace(1, workspace), navigate: doNothing }
  let page!: Page
  const keepPage = (drawn: Page) => {
    page = drawn
  }
  const inPage = ({ isHidden = false, ...now }: Shown) => (
    <ScreenContext value={context}>
      <HiddenScreenContext value={isHidden}>
        <WorkspaceLists>
          <Pane {...now} onDraw={keepPage} />
        </WorkspaceLists>
      </HiddenScreenContext>
    </ScreenContext>
  )
  const { rerender } = render(inPage(shown))
  await waitFor(() => expect(page.lists.read().status).not.toBe('loading'))
  return {
    backend,
    page,
    change: (now: Shown) => rerender(inPage({ ...shown, ...now })),
    open: (target: Target) => act(() => show(page, target)),
    opened: () => targetOf(page.read().open),
    reload: () => act(page.lists.reload),
  }
}

function Pane({ mode = 'documents', revealKey = 0, onDraw }: Shown & { onDraw(page: Page): void }) {
  useAppLanguage()
  const [page, { open, navigation }] = usePage(doNothing)
  onDraw(page)
  const inputs = { page, mode, revealKey, rights: rightsOf(page.workspace, open) }
  const shown = { selection: targetOf(open), sourceId: draftSourceOf(open) }
  return <DocsNavigation {...inputs} {...shown} state={navigation} />
}

/** The titles of the rows that can be seen, from the top. */
export function rowTitles(): string[] {
  const titles = document.querySelectorAll('.app-tree-title:not([aria-hidden] *)')
  return [...titles].map((title) => title.textContent)
}

export const searchField = () => screen.getByRole<HTMLInputElement>('searchbox')

export function typeSearch(value: string): void {
  fireEvent.change(searchField(), { target: { value } })
}
