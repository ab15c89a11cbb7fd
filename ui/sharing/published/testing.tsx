/*
 * Mounts the published documents page over a stubbed backend and hands a test the means to drive
 * it: a new request, workspace news or a full reload. Await `openPublishedPage` before `press`,
 * which searches what is rendered.
 */
import { act, fireEvent, render, screen } from '@testing-library/react'
import type { ComponentProps } from 'react'
import { expect } from 'vitest'
import { tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import type { OpenRequest } from '../../core/screens/place.tsx'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { stubBackend } from '../../core/testing/stubBackend.ts'
import { TestPlace } from '../../core/testing/TestPlace.tsx'
import type { aPublishedDocument } from '../../editors/published/testing.ts'
import { PublishedDocumentsPage } from './PublishedDocumentsPage.tsx'

type Inputs = ComponentProps<typeof PublishedDocumentsPage>
type Asked = Omit<ComponentProps<typeof TestPlace>, 'children'>

/**
 * Details are stubbed under this key plus the id, so document 3 answers at `GET
 * /api/workspaces/7/shared-documents/3`.
 */
export const LIST = 'GET /api/workspaces/7/shared-documents'
const CONTEXT = { user: aUser(), workspace: aWorkspace(7), navigate: () => {} }

/** The page of workspace 7, once its list stands. */
export async function openPublishedPage(
  documents: readonly ReturnType<typeof aPublishedDocument>[],
  { request = null, onShown, onLost, ...inputs }: Partial<Inputs & Asked> = {},
) {
  // Reads cached by an earlier test could otherwise answer in place of this stub.
  invalidateApiReadCache()
  const backend = stubBackend({
    [LIST]: documents,
    ...Object.fromEntries(documents.map((document) => [`${LIST}/${document.id}`, document])),
  })
  // The first render and each later `ask` build the same element tree, so a rerender updates the
  // mounted page instead of replacing it. `inputs` is spread last and overrides the defaults.
  const page = (asked = request) => (
    <ScreenContext value={CONTEXT}>
      <TestPlace request={asked} onShown={onShown} onLost={onLost}>
        <PublishedDocumentsPage
          canShare
          publicShareDomain={null}
          onPublishedDocumentsSeen={() => {}}
          onOpenEndpointTest={() => {}}
          {...inputs}
        />
      </TestPlace>
    </ScreenContext>
  )
  const { rerender, unmount } = render(page())
  await screen.findByRole('group', { name: '배포 문서' })
  /** As after a live event, or a return to the window. */
  const tellNews = () => {
    invalidateApiReadCache()
    act(() => tellWorkspaceNews(7, 'published'))
  }
  return {
    backend,
    unmount,
    ask: (asked: OpenRequest) => rerender(page(asked)),
    tellNews,
    reload: async () => {
      // Taken before the news, because the poll waits for a higher count. That proves the list was
      // asked for again, not that its answer is on screen.
      const before = backend.countOf(LIST)
      tellNews()
      await act(async () => {
        await expect.poll(() => backend.countOf(LIST)).toBeGreaterThan(before)
      })
    },
  }
}

export function press(name: string | RegExp, role = 'button'): void {
  fireEvent.click(screen.getByRole(role, { name, hidden: true }))
}

export function type(field: HTMLElement, value: string): void {
  fireEvent.change(field, { target: { value } })
}
