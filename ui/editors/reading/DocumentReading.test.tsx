import { cleanup, fireEvent, render, screen, within } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { createErrorResponseCard, createFieldRow } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { parseXmlNodesOrEmpty } from '../../model/xml/storedXml.ts'
import { sampleApiForm } from '../sheet/sampleApiForm.ts'
import { DocumentReading } from './DocumentReading.tsx'
import { toReadingDocument } from './readingDocument.ts'

afterEach(cleanup)

const header = (key: string, value = '') => ({ id: key, key, value, description: '' })
const textsOf = (elements: readonly Element[]) => elements.map((element) => element.textContent)

function read(form: Partial<DocumentForm>, categoryHeaders: DocumentForm['headers'] = []) {
  const category = { baseUrl: null, headers: categoryHeaders }
  const document = toReadingDocument(aDocumentForm(form), category)
  return render(<DocumentReading document={document} place="workspace" strip={null} />)
}

it.each<[string, Partial<DocumentForm>, string[]]>([
  ['nothing', { headers: [header('  ', 'no key')] }, ['개요']],
  [
    'fields without names',
    {
      requestBodyFormat: 'JSON',
      requestBodyFields: [createFieldRow('body')],
      responseBodyFormat: 'JSON',
      responseFields: [createFieldRow('response')],
    },
    ['개요', '응답 본문'],
  ],
  [
    'everything',
    sampleApiForm('ko'),
    ['개요', '파라미터', '요청 헤더', '요청 본문', '응답 본문', '오류 응답'],
  ],
])('shows and links the sections of a document with %s', (_, form, labels) => {
  const { container } = read(form)
  const links = screen.getAllByRole('link')
  expect(textsOf(links)).toEqual(labels)
  expect(links.map((link) => link.getAttribute('href'))).toEqual(
    [...container.querySelectorAll('.docs-sections > *')].map(({ id }) => `#${id}`),
  )
})

it('begins with headers and request open, and opens one error alone', () => {
  read(sampleApiForm('ko'))
  const cards = (expanded: boolean) =>
    textsOf(
      screen.getAllByRole('button', { expanded }).filter((b) => b.matches('.app-card-toggle')),
    )
  expect(cards(true)).toEqual(['요청 헤더', '요청 본문'])
  fireEvent.click(screen.getByRole('button', { name: /409/ }))
  expect(cards(false)).toEqual(['응답 본문', '400잘못된 요청'])
})

it('says where each header comes from', () => {
  read({ headers: [header('X-Own', '1'), header('authorization', 'mine')] }, [
    header('Authorization', 'common'),
    header('Accept'),
  ])
  const rows = within(screen.getByRole('table', { name: '적용 헤더' })).getAllByRole('row')
  expect(textsOf(rows.slice(1))).toEqual([
    'authorization문서가 재정의mine-',
    'Accept카테고리 공통 헤더--',
    'X-Own문서 전용 헤더1-',
  ])
})

it('names the body as it is sent, beside its fields and beside its example', () => {
  read({
    headers: [header('Content-Type', 'application/x-www-form-urlencoded')],
    requestBodyFormat: 'JSON',
    requestBodyFields: [{ ...createFieldRow('body'), name: 'amount' }],
  })
  expect(screen.getAllByText('FORM')).toHaveLength(2)
})

it.each([
  ['0', 'Not  found', '0Not found'],
  ['', 'Not found.', '코드 미입력Not foundNot found.'],
])('heads the error "%s" described as "%s"', (statusCode, description, heading) => {
  const xmlNodes = parseXmlNodesOrEmpty('<fault/>')
  const card = {
    ...createErrorResponseCard(),
    statusCode,
    title: 'Not found',
    description,
    xmlNodes,
  }
  read({ responseBodyFormat: 'XML', errorResponses: [card] })
  const toggle = screen.getByRole('button', { name: /Not found/ })
  expect(toggle.textContent).toBe(heading)
  fireEvent.click(toggle)
  expect(screen.getByText('fault').closest('table')).not.toBeNull()
})

it.each([
  ['', 'Summary아직 작성된 본문이 없습니다.'],
  ['<p>Text</p><script>alert(1)</script>', 'SummaryText'],
])('reads the guide "%s"', (content, text) => {
  const { container } = read({ documentType: 'TEXT', description: 'Summary', content })
  expect(container.textContent).toBe(text)
})

it('reads an interface specification without a field to type in, and without a rail', () => {
  const { container } = read({ documentType: 'INTERFACE', description: 'Items to the ERP' })
  screen.getByText('Items to the ERP')
  expect(container.querySelector('input, textarea, select, aside')).toBeNull()
})
