import {
  act,
  cleanup,
  fireEvent,
  render,
  renderHook,
  screen,
  waitFor,
} from '@testing-library/react'
import { afterAll, afterEach, expect, it, vi } from 'vitest'
import { jsonToFieldRows } from '../../../model/bodyFields.ts'
import type { BodyTarget } from '../../../model/formBodies.ts'
import { createErrorResponseCard } from '../../../model/newRows.ts'
import type { DocumentForm } from '../../../model/payload.ts'
import { aDocumentForm } from '../../../model/testing/forms.ts'
import { createXmlElement } from '../../../model/xml/xmlNode.ts'
import { SamplePasteDialog } from '../SamplePasteDialog.tsx'
import { useHeaderTemplates } from './useHeaderTemplates.ts'
import { useJsonSampleImport } from './useJsonSampleImport.ts'
import type { SampleImport } from './useSampleImport.ts'
import { useXmlSampleImport } from './useXmlSampleImport.ts'

const backend = vi.fn<(url: string, init: RequestInit) => Promise<Response>>()
vi.stubGlobal('fetch', backend)
afterEach(cleanup)
afterAll(() => vi.unstubAllGlobals())

const CARD_404 = { ...createErrorResponseCard(), statusCode: '404' }
const OTHER_CARD = createErrorResponseCard()
const CARD: BodyTarget = { type: 'errorResponse', cardId: CARD_404.id }

/** Stands for the editor that holds the form. */
function anEditor(values: Partial<DocumentForm> = {}) {
  const editor = {
    form: aDocumentForm({ errorResponses: [CARD_404, OTHER_CARD], ...values }),
    change: vi.fn((update: (form: DocumentForm) => DocumentForm) => {
      editor.form = update(editor.form)
    }),
    onMessage: vi.fn(),
    onClose: vi.fn(),
  }
  return editor
}

function openPaste(useImport: typeof useJsonSampleImport, paste: SampleImport) {
  const { result } = renderHook(() => useImport(paste))
  const confirm = (text: string) => {
    act(() => result.current.onDraftChange(text))
    act(() => result.current.onImport())
  }
  return { result, confirm }
}

it('makes a field table from a pasted list', () => {
  const editor = anEditor()
  const { confirm } = openPaste(useJsonSampleImport, { ...editor, target: { type: 'request' } })
  confirm("[{id: 9007199254740993, 'at': '2026-04-01',}] // copied")
  expect(editor.form.requestBodyFields).toMatchObject([
    { name: '[]', type: 'ARRAY', depth: 0 },
    { name: 'id', type: 'NUMBER', depth: 1, example: '9007199254740993' },
    { name: 'at', type: 'ISO8601', depth: 1 },
  ])
  expect(editor.onMessage.mock.lastCall?.[0].text).toContain('[] 행으로 정리했습니다.')
  expect(editor.onClose).toHaveBeenCalled()
})

it('opens empty for a body that is a plain value', () => {
  const [value] = jsonToFieldRows({ '=': 5 }, 'body')
  const editor = anEditor({ requestBodyFields: value ? [value] : [] })
  const { result } = openPaste(useJsonSampleImport, { ...editor, target: { type: 'request' } })
  expect(result.current.draft).toBe('')
})

it('keeps the descriptions of fields that the pasted JSON still has', () => {
  const [id, name] = jsonToFieldRows({ id: 7, name: 'a' }, 'response')
  const described = { ...id, desc: '주문 번호', required: true }
  const card = { ...CARD_404, fields: [described, name] as DocumentForm['responseFields'] }
  const editor = anEditor({ errorResponses: [card, OTHER_CARD] })
  const { confirm } = openPaste(useJsonSampleImport, { ...editor, target: CARD })
  confirm('{"id": 7, "at": ""}')
  expect(editor.form.errorResponses[0]?.fields).toMatchObject([described, { name: 'at', desc: '' }])
})

it.each([
  [' ', 'JSON 본문을 입력해 주세요.'],
  ['5', '루트가 객체 또는 배열인 JSON만 가져올 수 있습니다.'],
  ['{}', '테이블 초안으로 만들 속성이 없습니다.'],
  ['{"a":\n?}', '순수 JSON 또는 JSON-like 객체/배열만 지원합니다 (2행 1열)'],
])('refuses the JSON sample %j and keeps it for correction', (text, message) => {
  const editor = anEditor()
  const { result, confirm } = openPaste(useJsonSampleImport, { ...editor, target: CARD })
  confirm(text)
  expect(result.current).toMatchObject({
    targetLabel: '오류 응답 (404)',
    draft: text,
    message: { text: message, tone: 'error' },
  })
  expect(editor.change).not.toHaveBeenCalled()
  expect(editor.onClose).not.toHaveBeenCalled()
})

it.each(['JSON', 'XML'] as const)(
  'closes by Escape unless the present %s was changed',
  (format) => {
    const editor = anEditor({
      requestBodyFormat: format,
      requestBodyFields: jsonToFieldRows({ id: 7 }, 'body'),
      requestXmlNodes: [createXmlElement('order')],
    })
    render(<SamplePasteDialog {...editor} target={{ type: 'request' }} />)
    const type = (value: string) =>
      fireEvent.change(screen.getByRole('textbox'), { target: { value } })
    const pressEscape = () => fireEvent.keyDown(document.body, { key: 'Escape' })
    const field = screen.getByRole<HTMLTextAreaElement>('textbox')
    const { value: presentText } = field
    expect(presentText).not.toBe('')
    // The next paste replaces it.
    act(() => field.focus())
    expect([field.selectionStart, field.selectionEnd]).toEqual([0, presentText.length])

    type(`${presentText} `)
    pressEscape()
    expect(editor.onClose).not.toHaveBeenCalled()
    type(presentText)
    pressEscape()
    expect(editor.onClose).toHaveBeenCalled()
  },
)

it('keeps the descriptions of XML that is confirmed as the dialog shows it', () => {
  const described = { ...createXmlElement('order'), description: '주문', required: true }
  const editor = anEditor({ requestXmlNodes: [described] })
  const { result } = openPaste(useXmlSampleImport, { ...editor, target: { type: 'request' } })
  act(() => result.current.onImport())
  expect(editor.change).toHaveBeenCalled()
  expect(editor.form.requestXmlNodes).toMatchObject([{ ...described, id: expect.any(String) }])
})

it('replaces the XML of one error response only', () => {
  const editor = anEditor()
  const { result, confirm } = openPaste(useXmlSampleImport, { ...editor, target: CARD })
  confirm('<fault')
  expect(result.current.message.tone).toBe('error')
  confirm('<fault code="1"/>')
  expect(editor.form.errorResponses[0]).toMatchObject({
    statusCode: '404',
    xmlNodes: [{ name: 'fault' }],
  })
  expect(editor.form.errorResponses[1]).toBe(OTHER_CARD)
})

it('saves the headers that have a key, and adds a template below those of the document', async () => {
  const row = { id: '1', key: ' Authorization ', value: 'x', description: '' }
  const editor = anEditor({ headers: [{ ...row, key: ' ' }, row] })
  const { result } = renderHook(() =>
    useHeaderTemplates({ ...editor, workspaceId: 3, headers: editor.form.headers }),
  )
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
  await waitFor(() => expect(result.current.saveDialog).toBeNull())
  expect(JSON.parse(String(backend.mock.lastCall?.[1].body))).toEqual({
    name: '인증',
    headers: [{ keyName: 'Authorization', valueExample: 'x', description: '', sortOrder: 0 }],
  })

  await act(async () => result.current.handleOpenHeaderTemplateLoad())
  await waitFor(() => expect(result.current.loadDialog?.templates).toHaveLength(1))
  const [loaded] = result.current.loadDialog?.templates ?? []
  act(() => loaded && result.current.loadDialog?.onApply(loaded))
  const { headers } = editor.form
  expect(headers.map(({ key }) => key)).toEqual([' ', ' Authorization ', 'Authorization'])
  expect(headers[2]?.id).toMatch(/^header-/)
})
