import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { DocumentImportDialog } from './DocumentImportDialog.tsx'
import { useDocumentImport } from './useDocumentImport.ts'

vi.mock('./ImportSourceEditor.tsx', () => {
  throw new Error('Failed to fetch dynamically imported module')
})
afterEach(cleanup)

function Dialog() {
  const dialog = useDocumentImport({
    workspaceId: 3,
    categories: [],
    documents: [],
    reloadWorkspaceLists: async () => ({ nextDocuments: [], nextDrafts: [] }),
    onSelectDocument: vi.fn(),
    setSaveMessage: vi.fn(),
    setSidebarMessage: vi.fn(),
    onClose: vi.fn(),
  })
  return <DocumentImportDialog {...dialog} />
}

it('stays with the unsaved page behind it when its editor does not load', async () => {
  render(<Dialog />)
  await screen.findByText('이 화면을 표시하지 못했습니다.')
  expect(screen.getByLabelText('OpenAPI URL')).toBeTruthy()
})
