import { act, fireEvent, render, screen } from '@testing-library/react'
import type { ComponentProps } from 'react'
import { expect } from 'vitest'
import { tellWorkspaceNews } from '../../core/events/workspaceNews.ts'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { stubBackend } from '../../core/testing/stubBackend.ts'
import type { aPublishedDocument } from '../../editors/published/testing.ts'
import { PublishedDocumentsPage } from './PublishedDocumentsPage.tsx'

type Inputs = ComponentProps<typeof PublishedDocumentsPage>

export const LIST = 'GET /api/workspaces/7/shared-documents'
const CONTEXT = { user: aUser(), workspace: aWorkspace(7), navigate: () => {} }

/** The page of workspace 7, once its list stands. */
export async function openPublishedPage(
  documents: readonly ReturnType<typeof aPublishedDocument>[],
  inputs: Partial<Inputs> = {},
) {
  invalidateApiReadCache()
  const backend = stubBackend({
    [LIST]: documents,
    ...Object.fromEntries(documents.map((document) => [`${LIST}/${document.id}`, document])),
  })
  const page = (more: Partial<Inputs> = {}) => (
    <ScreenContext value={CONTEXT}>
      <PublishedDocumentsPage
        canShare
        publicShareDomain={null}
        recentRestore={null}
        recentRestoreKey={0}
        onRecentWorkChange={() => {}}
        onPublishedDocumentsSeen={() => {}}
        onOpenEndpointTest={() => {}}
        {...inputs}
        {...more}
      />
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
    give: (more: Partial<Inputs>) => rerender(page(more)),
    tellNews,
    reload: async () => {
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
