import { act, renderHook } from '@testing-library/react'
import { afterAll, beforeEach, expect, it, vi } from 'vitest'
import type { Category } from '../../../contract/api/categories.ts'
import type { DocumentSummary } from '../../../contract/api/documents.ts'
import type { OpenApiCommitResult } from '../../../contract/api/imports.ts'
import { tellBackendSign } from '../../core/events/backendSigns.ts'
import { type DocumentImportPage, useDocumentImport } from './useDocumentImport.ts'

type Call = readonly [call: string, body: Record<string, unknown>]

/** Every call that reached the backend; `answer` replies to it, or throws a refusal. */
let calls: Call[]
let answer: (call: string, body: Record<string, unknown>) => unknown

vi.stubGlobal('fetch', async (url: string, { method = 'GET', body }: RequestInit) => {
  const call = `${method} ${url.replace(/^.*\/api\/workspaces\/3/, '')}`
  const record = JSON.parse(String(body ?? '{}'))
  calls.push([call, record])
  try {
    return Response.json((await answer(call, record)) ?? {})
  } catch (refusal) {
    if (refusal instanceof TypeError) throw refusal
    if (refusal instanceof Response) return refusal
    return Response.json({ message: String(refusal), code: 'X' }, { status: 400 })
  }
})
vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] })
afterAll(() => {
  vi.useRealTimers()
  vi.unstubAllGlobals()
})

const PREVIEW = {
  totalOperationCount: 1,
  categories: [],
  uncategorizedOperations: [],
  warnings: [],
}
const summary = (id: number, sortOrder: number) =>
  ({ id, sortOrder, method: null, endpoint: null }) as DocumentSummary
const category = (id: number, name: string, parentId: number | null = null): Category => ({
  id,
  name,
  parentId,
  sortOrder: 0,
  documentCount: 0,
})

/** Also stands for a new document, of which only the id counts. */
const A_CATEGORY = { id: 100, effectiveBaseUrl: null, effectiveHeaders: [] }

beforeEach(() => {
  calls = []
  answer = () => PREVIEW
})

function open(values: Partial<DocumentImportPage> = {}) {
  const page = {
    workspaceId: 3,
    categories: [category(1, 'A')],
    documents: [summary(5, 9)],
    reloadWorkspaceLists: vi.fn(async () => ({ nextDocuments: [summary(100, 0)], nextDrafts: [] })),
    onSelectDocument: vi.fn(),
    onMessage: vi.fn(),
    onNavigationFailure: vi.fn(),
    onClose: vi.fn(),
    ...values,
  }
  const { result } = renderHook(() => useDocumentImport(page))
  return { page, dialog: () => result.current }
}

const pass = (time: number) =>
  act(async () => {
    await vi.advanceTimersByTimeAsync(time)
    // Files and answers are read outside of the timers.
    for (let turn = 0; turn < 5; turn += 1) await new Promise((resolve) => setImmediate(resolve))
  })

it('analyses what is typed after a pause and a file at once, also the same file again', async () => {
  const { dialog } = open()
  act(() => dialog().onSourceDraftChange('openapi: 3'))
  await pass(599)
  expect(calls).toEqual([])
  await pass(1)
  expect(dialog()).toMatchObject({ preview: PREVIEW, isPreviewLoading: false })

  for (const count of [2, 3]) {
    act(() => dialog().onSelectFile(new File(['openapi: 3'], 'orders.yaml')))
    await pass(0)
    await pass(0)
    expect(calls).toHaveLength(count)
    expect(dialog()).toMatchObject({ preview: PREVIEW, fileName: 'orders.yaml' })
  }

  for (const name of ['결', '결제']) {
    act(() => dialog().onUncategorizedCategoryNameChange(name))
    await pass(300)
  }
  expect(calls).toHaveLength(3)
  await pass(300)
  expect(calls.slice(3)).toEqual([
    [expect.anything(), expect.objectContaining({ uncategorizedCategoryName: '결제' })],
  ])
})

it('analyses again by itself what got no answer, ever more rarely, but not what was refused', async () => {
  const { dialog } = open()
  const callsAfterSigns = async (count: number) => {
    for (let sign = 0; sign < count; sign += 1) {
      act(tellBackendSign)
      await pass(0)
    }
    return calls.length
  }
  answer = () => {
    throw new TypeError('Failed to fetch')
  }
  act(() => dialog().onSourceDraftChange('openapi: 3'))
  await pass(600)
  expect(dialog()).toMatchObject({ message: { tone: 'error' }, preview: null })
  expect(await callsAfterSigns(7)).toBe(4)
  answer = () => {
    throw 'Not readable'
  }
  expect(await callsAfterSigns(9)).toBe(5)
  expect(dialog().message.text).toBe('Not readable')
})

it('reads a file in the older Korean encoding', async () => {
  const { dialog } = open()
  act(() => dialog().onSelectFile(new File([Uint8Array.of(0xbb, 0xf3, 0xc1, 0xa1)], 'old.yaml')))
  await pass(0)
  await pass(0)
  expect(dialog()).toMatchObject({ sourceDraft: '상점', preview: PREVIEW })
})

it('says so when a file is empty', async () => {
  const { dialog } = open()
  act(() => dialog().onSelectFile(new File(['\n'], 'empty.yaml')))
  await pass(600)
  expect(dialog().message).toEqual({
    text: 'OpenAPI 문서를 붙여넣거나 파일 또는 URL을 입력해 주세요.',
    tone: 'error',
  })
  expect(calls).toEqual([])
})

it('says before sending that a source is too large, also when only its quotes make it so', async () => {
  // The page then writes what it sends itself.
  vi.stubGlobal('Worker', undefined)
  const { dialog } = open()
  const megabytes = (count: number, letter: string) => letter.repeat(count * 1024 * 1024)
  act(() => dialog().onSelectFile(new File([megabytes(21, 'a')], 'large.json')))
  await pass(0)
  const message = (size: number) => ({
    text: `원본의 크기가 ${size}MB로, 한 번에 보낼 수 있는 20MB를 넘습니다.`,
    tone: 'error',
  })
  expect(dialog()).toMatchObject({ message: message(21), fileName: '' })
  act(() => dialog().onSourceDraftChange(megabytes(11, '"')))
  await pass(600)
  expect(dialog().message).toEqual(message(23))
  expect(calls).toEqual([])
})

it('never shows the analysis of an earlier text', async () => {
  const answers: ((preview: object) => void)[] = []
  answer = () => new Promise((resolve) => answers.push(resolve))
  const { dialog } = open()
  for (const text of ['first', 'second']) {
    act(() => dialog().onSourceDraftChange(text))
    await pass(600)
  }
  answers[1]?.({ ...PREVIEW, documentTitle: 'second' })
  answers[0]?.({ ...PREVIEW, documentTitle: 'first' })
  await pass(0)
  expect(dialog().preview?.documentTitle).toBe('second')
})

it('takes either a text or a URL', async () => {
  const { dialog } = open()
  act(() => dialog().onSourceDraftChange('text'))
  act(() => dialog().onOpenApiSourceUrlChange('https://a.example/openapi.yaml'))
  expect(dialog()).toMatchObject({ sourceDraft: '' })
  act(() => dialog().onSourceDraftChange('text'))
  act(() => dialog().onImportTypeChange('openapi'))
  expect(dialog()).toMatchObject({ openApiSourceUrl: '', sourceDraft: 'text' })
})

it('analyses the same source at once as another type', async () => {
  const { dialog } = open()
  const sourceUrl = 'https://a.example/openapi.yaml'
  const lastCall = () => [calls.at(-1)?.[0].split('/')[2], calls.at(-1)?.[1]]
  act(() => dialog().onOpenApiSourceUrlChange(sourceUrl))
  await pass(600)
  act(() => dialog().onImportTypeChange('postman'))
  await pass(0)
  // Which takes no URL.
  expect(lastCall()).toMatchObject(['openapi', { sourceUrl }])

  answer = () => {
    throw 'No OpenAPI document'
  }
  act(() => dialog().onImportTypeChange('openapi'))
  const content = '{"item": []}'
  act(() => dialog().onSourceDraftChange(content))
  await pass(600)
  expect(dialog().message.tone).toBe('error')
  answer = () => PREVIEW
  act(() => dialog().onImportTypeChange('postman'))
  await pass(0)
  expect(lastCall()).toMatchObject(['postman', { content }])
  expect(dialog()).toMatchObject({ preview: PREVIEW, message: { tone: 'muted' } })
})

const UNCHANGED: OpenApiCommitResult = {
  createdCategoryCount: 0,
  createdDocumentCount: 0,
  updatedDocumentCount: 0,
  createdDraftCount: 0,
  skippedDocumentCount: 1,
  createdDraftIds: [],
  firstCreatedDocumentId: null,
  updatedDocumentIds: [],
  changedCategoryIds: [],
}

it('stays open while an import runs, and opens what came first', async () => {
  const { dialog, page } = open()
  act(() => dialog().onSourceDraftChange('openapi: 3'))
  await pass(600)
  let finish = (_result: object) => {}
  answer = () => new Promise((resolve) => (finish = resolve))
  act(() => dialog().onImport())
  await pass(0)
  act(() => {
    dialog().onClose()
    dialog().onImportTypeChange('postman')
    dialog().onSourceDraftChange('other')
  })
  expect(dialog()).toMatchObject({
    importType: 'openapi',
    isImporting: true,
    sourceDraft: 'openapi: 3',
  })
  finish({
    ...UNCHANGED,
    createdDocumentCount: 2,
    firstCreatedDocumentId: 100,
    changedCategoryIds: [1],
  })
  await pass(0)
  expect(page.onClose).toHaveBeenCalledOnce()
  expect(page.onSelectDocument).toHaveBeenCalledWith(summary(100, 0))
  expect(page.onMessage).toHaveBeenLastCalledWith({
    text: 'OpenAPI 가져오기를 완료했습니다. 새 문서 2건, 기본 URL 변경 1건, 건너뜀 1건.',
    tone: 'muted',
  })
})

it('opens a category when a file has changed nothing but addresses', async () => {
  const { dialog, page } = open({ onSelectCategory: vi.fn() })
  act(() => dialog().onSourceDraftChange('openapi: 3'))
  await pass(600)
  answer = () => ({ ...UNCHANGED, changedCategoryIds: [1, 2] })
  act(() => dialog().onImport())
  await pass(0)
  expect(page.onSelectCategory).toHaveBeenCalledExactlyOnceWith(1)
})

const exported = (title: string) => ({
  title,
  method: 'GET',
  endpoint: '/a',
  status: 'PUBLISHED',
  pathParameters: [],
  queryParameters: [{ keyName: ' q ', dataType: 'uuid', required: false, sortOrder: 7 }],
  headers: [],
  requestBodyFormat: 'XML',
  requestBodyRaw: '<a/>',
  requestFields: [],
  responseBodyFormat: 'NONE',
  responseFields: [],
  errorResponses: [],
})
const BUNDLE = JSON.stringify({
  format: 'quorvane-shared-documents',
  version: 1,
  exportedAt: '',
  source: { type: 'CATEGORY', workspaceName: '', label: '', categoryPath: [], documentCount: 0 },
  categories: [
    {
      path: ['A', 'B'],
      baseUrl: 'https://b.example',
      guideContent: '<p onclick="x()">B</p><script>x()</script>',
      headers: [],
      documents: [exported('b')],
    },
    { path: ['A'], baseUrl: 'https://a.example', headers: [], documents: [exported(' ')] },
  ],
  uncategorizedDocuments: [exported('c')],
})

async function importBundle(...values: Parameters<typeof open>) {
  const opened = open(...values)
  act(() => opened.dialog().onImportTypeChange('quorvane'))
  act(() => opened.dialog().onSourceDraftChange(BUNDLE))
  await pass(600)
  act(() => opened.dialog().onUncategorizedCategoryNameChange('A'))
  await pass(600)
  act(() => opened.dialog().onImport())
  await pass(0)
  return opened
}

it('imports an own export into the categories that are there, and creates the others', async () => {
  answer = () => A_CATEGORY
  const { page } = await importBundle()
  const writes = calls.filter(([call]) => !call.startsWith('GET'))
  expect(writes.map(([call, { document, ...body }]) => [call, document ?? body])).toEqual([
    ['POST /categories', { name: 'B', parentId: 1 }],
    ['PUT /categories/100/settings', { baseUrl: 'https://b.example', headers: [] }],
    ['PUT /categories/100/guide', { guideContent: '<p>B</p>' }],
    ['POST /documents', expect.objectContaining({ title: 'b', categoryId: 100, sortOrder: 10 })],
    [
      'POST /documents',
      expect.objectContaining({ title: '제목 없는 문서', categoryId: 1, sortOrder: 11 }),
    ],
    [
      'POST /documents',
      expect.objectContaining({
        categoryId: 1,
        sortOrder: 12,
        requestBodyRaw: '<a/>',
        queryParameters: [
          expect.objectContaining({ keyName: 'q', dataType: 'uuid', sortOrder: 0 }),
        ],
      }),
    ],
  ])
  expect(page.onClose).toHaveBeenCalledOnce()
  expect(page.onMessage).toHaveBeenLastCalledWith({
    text: 'Quorvane JSON을 가져왔습니다. 새 카테고리 1개, 새 문서 3건을 생성했습니다. 기존 카테고리 2개는 유지했습니다.',
    tone: 'muted',
  })
})

it('tells what an import has created before it failed', async () => {
  answer = (call) => {
    const isThird = calls.filter(([one]) => one === 'POST /documents').length > 2
    if (call === 'POST /documents' && isThird) throw '권한이 없습니다.'
    return A_CATEGORY
  }
  const { dialog, page } = await importBundle()
  expect(dialog()).toMatchObject({
    isImporting: false,
    message: {
      text: '권한이 없습니다. 이미 카테고리 1개, 문서 2건은 반영되었습니다.',
      tone: 'error',
    },
  })
  expect(page.reloadWorkspaceLists).toHaveBeenCalledOnce()
})

it('looks before a second try whether the first was done and only its answer lost', async () => {
  const { dialog, page } = open()
  act(() => dialog().onImportTypeChange('postman'))
  act(() => dialog().onSourceDraftChange('{}'))
  await pass(600)
  let isStored = false
  answer = (call) => {
    if (call.endsWith('/preview')) return { ...PREVIEW, duplicateOperationCount: isStored ? 1 : 0 }
    isStored = true
    throw new TypeError('Failed to fetch')
  }
  const press = async () => {
    act(() => dialog().onImport())
    await pass(0)
  }
  await press()
  expect(dialog().message.tone).toBe('error')
  expect(page.reloadWorkspaceLists).toHaveBeenCalledOnce()
  calls = []
  await press()
  expect(calls.map(([call]) => call)).toEqual(['POST /imports/postman/preview'])
  expect(dialog()).toMatchObject({ isImporting: false, preview: { duplicateOperationCount: 1 } })
})

it('shows what an import would do by now when that is no longer what was confirmed', async () => {
  const { dialog, page } = open()
  let state = 'before'
  answer = (call, { expectedState }) => {
    if (call.endsWith('/preview')) return { ...PREVIEW, state }
    if (expectedState !== state) {
      throw Response.json({ message: 'Changed', code: 'IMPORT_CHANGED' }, { status: 409 })
    }
    return { createdDocumentCount: 1, firstCreatedDocumentId: 100 }
  }
  act(() => dialog().onImportTypeChange('postman'))
  act(() => dialog().onSourceDraftChange('{}'))
  await pass(600)
  state = 'after'
  const press = async () => {
    act(() => dialog().onImport())
    await pass(0)
  }
  await press()
  expect(dialog()).toMatchObject({
    sourceDraft: '{}',
    preview: { state: 'after' },
    message: { text: 'Changed', tone: 'error' },
  })
  expect(page.onClose).not.toHaveBeenCalled()
  await press()
  expect(page.onClose).toHaveBeenCalledOnce()
})

it('does not offer a finished import again when the lists fail to load', async () => {
  answer = () => A_CATEGORY
  const reloadWorkspaceLists = () => Promise.reject(new Error('서버에 연결할 수 없습니다.'))
  const { page } = await importBundle({ reloadWorkspaceLists })
  expect(page.onClose).toHaveBeenCalledOnce()
  expect(page.onNavigationFailure).toHaveBeenLastCalledWith('서버에 연결할 수 없습니다.')
})
