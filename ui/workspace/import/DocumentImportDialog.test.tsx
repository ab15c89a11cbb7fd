import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import type { ImportOperation, ImportPreview } from '../../../contract/api/imports.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { DocumentImportDialog } from './DocumentImportDialog.tsx'
import { useDocumentImport } from './useDocumentImport.ts'

vi.mock('./ImportSourceEditor.tsx', () => {
  throw new Error('Failed to fetch dynamically imported module')
})
afterEach(cleanup)

function Dialog({ preview }: { readonly preview?: ImportPreview }) {
  const dialog = useDocumentImport({
    workspaceId: 3,
    categories: [],
    documents: [],
    reloadWorkspaceLists: async () => ({ nextDocuments: [], nextDrafts: [] }),
    onSelectDocument: vi.fn(),
    onMessage: vi.fn(),
    onNavigationFailure: vi.fn(),
    onClose: vi.fn(),
  })
  return <DocumentImportDialog {...dialog} preview={preview ?? dialog.preview} />
}

it('stays with the unsaved page behind it when its editor does not load', async () => {
  render(<Dialog />)
  await screen.findByText('이 화면을 표시하지 못했습니다.')
  expect(screen.getByLabelText('OpenAPI URL')).toBeTruthy()
})

it('takes a file wherever the pointer has just come to', () => {
  render(<Dialog />)
  const dataTransfer = { types: ['Files'] }
  const wasCancelled = !fireEvent.dragEnter(screen.getByLabelText('OpenAPI URL'), { dataTransfer })
  expect(wasCancelled).toBe(true)
})

const PREVIEW: ImportPreview = {
  detectedFormat: 'OpenAPI 3.0.0',
  documentTitle: '상점',
  version: null,
  serverUrl: 'https://shop.example/v2',
  totalOperationCount: 0,
  duplicateOperationCount: 0,
  categories: [],
  uncategorizedOperations: [],
  warnings: [],
}

it('names the category that an import creates, whatever the language', async () => {
  await setAppLanguage('en')
  const operation: ImportOperation = {
    operationKey: 'GET /a',
    method: 'GET',
    endpoint: '/a',
    title: 'A',
    requestBodyFormat: 'NONE',
    responseBodyFormat: 'NONE',
    parameterCount: 0,
    headerCount: 0,
    errorResponseCount: 0,
    duplicate: false,
  }
  render(<Dialog preview={{ ...PREVIEW, uncategorizedOperations: [operation] }} />)
  fireEvent.change(screen.getByLabelText('Default category name'), { target: { value: '' } })
  screen.getByText(/^미분류 1/)
  await setAppLanguage('ko')
})

it.each([
  [3, '기본 URL 3건 반영', false],
  [0, '가져올 문서 없음', true],
])('offers a file that changes no document but %i addresses: %s', (count, label, isDisabled) => {
  render(<Dialog preview={{ ...PREVIEW, changedCategoryCount: count }} />)
  const button = screen.getByRole<HTMLButtonElement>('button', { name: label })
  expect(button.disabled).toBe(isDisabled)
})
