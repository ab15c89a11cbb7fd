import { act, cleanup, renderHook } from '@testing-library/react'
import { afterAll, afterEach, expect, it, vi } from 'vitest'
import { parseXmlNodes } from '../xml/parse.ts'
import { useHeaderTemplates } from './useHeaderTemplates.ts'
import { useJsonSampleImport } from './useJsonSampleImport.ts'
import type { SampleImportTarget } from './useSampleImport.ts'
import { useXmlSampleImport } from './useXmlSampleImport.ts'

const backend = vi.fn<(url: string, init: RequestInit) => Promise<Response>>()
vi.stubGlobal('fetch', backend)
afterEach(cleanup)
afterAll(() => vi.unstubAllGlobals())

const status = () => ({ setSaveMessage: vi.fn(), setSidebarMessage: vi.fn() })
const CARDS = ['404', ' '].map((statusCode, index) => ({
  id: `card-${index}`,
  statusCode,
  title: '',
  description: '',
  fields: [],
  bodyRaw: '',
  xmlNodes: [],
}))
const CARD: SampleImportTarget = { type: 'errorResponse', cardId: 'card-0' }

function openJson(target: SampleImportTarget) {
  const page = {
    ...status(),
    requestBodyFields: [],
    responseFields: [],
    errorResponses: CARDS,
    setRequestBodyRaw: vi.fn(),
    setRequestBodyFields: vi.fn(),
    setResponseFields: vi.fn(),
    setErrorResponses: vi.fn(),
  }
  const { result } = renderHook(() => useJsonSampleImport(page))
  act(() => result.current.handleOpenJsonImport(target))
  const paste = (text: string) => {
    act(() => result.current.dialog?.onDraftChange(text))
    act(() => result.current.dialog?.onImport())
  }
  return { page, result, paste }
}

it('makes a field table from a pasted list, and keeps the list as the raw request', () => {
  const { page, result, paste } = openJson({ type: 'request' })
  paste("[{id: 9007199254740993, 'at': '2026-04-01',}] // copied")
  expect(page.setRequestBodyRaw).toHaveBeenCalledWith(
    '[\n  {\n    "id": 9007199254740993,\n    "at": "2026-04-01"\n  }\n]',
  )
  const [rows] = page.setRequestBodyFields.mock.lastCall ?? []
  expect(rows).toMatchObject([
    { name: 'items', type: 'ARRAY', depth: 0 },
    { name: 'id', type: 'NUMBER', depth: 1, example: '9007199254740993' },
    { name: 'at', type: 'ISO8601', depth: 1 },
  ])
  expect(page.setSaveMessage.mock.lastCall?.[0].text).toContain('items 행으로 정리했습니다.')
  expect(result.current.dialog).toBeNull()
})

it.each([
  [' ', 'JSON 본문을 입력해 주세요.'],
  ['5', '루트가 객체 또는 배열인 JSON만 가져올 수 있습니다.'],
  ['{}', '테이블 초안으로 만들 속성이 없습니다.'],
  ['{"a":\n?}', '순수 JSON 또는 JSON-like 객체/배열만 지원합니다 (2행 1열)'],
])('refuses the JSON sample %j and keeps it for correction', (text, message) => {
  const { page, result, paste } = openJson(CARD)
  paste(text)
  expect(result.current.dialog).toMatchObject({
    targetLabel: '오류 응답 (404)',
    draft: text,
    message: { text: message, tone: 'error' },
  })
  expect(page.setErrorResponses).not.toHaveBeenCalled()
})

it('replaces the XML of one error response only', () => {
  const page = {
    ...status(),
    requestXmlNodes: parseXmlNodes('<a><b>1</b></a>'),
    responseXmlNodes: [],
    errorResponses: CARDS,
    setRequestXmlNodes: vi.fn(),
    setResponseXmlNodes: vi.fn(),
    setErrorResponses: vi.fn(),
  }
  const { result } = renderHook(() => useXmlSampleImport(page))
  act(() => result.current.handleOpenXmlImport({ type: 'request' }))
  expect(result.current.dialog?.draft).toBe('<a>\n  <b>1</b>\n</a>')

  act(() => result.current.handleOpenXmlImport(CARD))
  act(() => result.current.dialog?.onDraftChange('<error'))
  act(() => result.current.dialog?.onImport())
  expect(result.current.dialog?.message.tone).toBe('error')
  act(() => result.current.dialog?.onDraftChange('<error code="1"/>'))
  act(() => result.current.dialog?.onImport())
  const [cards] = page.setErrorResponses.mock.lastCall ?? []
  expect(cards[0]).toMatchObject({ bodyRaw: '<error code="1" />', xmlNodes: [{ name: 'error' }] })
  expect(cards[1]).toBe(CARDS[1])
})

it('saves the headers that have a key, and adds a template below those of the document', async () => {
  const row = { id: '1', key: ' Authorization ', value: 'x', description: '' }
  const page = {
    ...status(),
    workspaceId: 3,
    headers: [{ ...row, key: ' ' }, row],
    setHeaders: vi.fn(),
  }
  const { result } = renderHook(() => useHeaderTemplates(page))
  act(() => result.current.handleOpenHeaderTemplateSave())
  act(() => result.current.saveDialog?.onSave())
  expect(result.current.saveDialog?.message.text).toBe('템플릿명을 입력해 주세요.')
  expect(backend).not.toHaveBeenCalled()

  const template = { id: 5, name: '인증', headers: [{ id: 9, keyName: 'Authorization' }] }
  backend.mockImplementation(async (_url, { method }) =>
    Response.json(method === 'POST' ? template : [template]),
  )
  act(() => result.current.saveDialog?.onTemplateNameChange(' 인증 '))
  await act(async () => result.current.saveDialog?.onSave())
  await vi.waitFor(() => expect(result.current.saveDialog).toBeNull())
  expect(JSON.parse(String(backend.mock.lastCall?.[1].body))).toEqual({
    name: '인증',
    headers: [{ keyName: 'Authorization', valueExample: 'x', description: '', sortOrder: 0 }],
  })

  await act(async () => result.current.handleOpenHeaderTemplateLoad())
  await vi.waitFor(() => expect(result.current.loadDialog?.templates).toHaveLength(1))
  const [loaded] = result.current.loadDialog?.templates ?? []
  act(() => loaded && result.current.loadDialog?.onApply(loaded))
  const [headers] = page.setHeaders.mock.lastCall ?? []
  expect(headers.map(({ key }: { key: string }) => key)).toEqual([
    ' ',
    ' Authorization ',
    'Authorization',
  ])
  expect(headers[2].id).toMatch(/^header-/)
})
