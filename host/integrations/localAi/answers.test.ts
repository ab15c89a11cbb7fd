import { expect, test } from 'vitest'
import { validateChatResult, validateImportResult } from './answers.ts'

const document = { openapi: '3.0.3', paths: {} }
const text = JSON.stringify(document, null, 2)
const imported = (openApiJson: unknown) =>
  validateImportResult({ summary: ' 요약 ', openApiJson, warnings: [1, ...Array(60).fill('w')] })

test.each([[text], [`\`\`\`JSON\n${text}\n\`\`\``], [`여기 있습니다: ${text} 끝.`], [document]])(
  'a document is accepted in any wrapping (%#)',
  (openApiJson) => {
    expect(imported(openApiJson)).toEqual({
      mode: 'source-import',
      summary: '요약',
      openApiJson: JSON.stringify(document),
      warnings: Array(50).fill('w'),
    })
  },
)

test.each([
  [null, '분석 결과 형식이 올바르지 않습니다'],
  [' ', '빈 응답'],
  ['모르겠습니다', 'JSON으로 해석하지 못했습니다'],
  ['{"openapi" "3.0.3"}', 'JSON으로 해석하지 못했습니다'],
  [{ ...document, paths: null }, 'paths가 없습니다'],
  [{ ...document, openapi: 3 }, 'paths가 없습니다'],
])('%j is no document', (openApiJson, message) => {
  expect(() => imported(openApiJson)).toThrow(message)
})

const chat = (values: object) =>
  validateChatResult({ message: '답변', actions: [], warnings: [], ...values })

test('only known proposals pass, and no field of a wrong type', () => {
  const odd = { title: { ko: '제목' }, method: 'TRACE', changeCategory: true, categoryId: '12' }
  const { actions } = chat({
    actions: [
      null,
      { type: 'DELETE_DOCUMENT', documentId: 1 },
      { type: 'UPDATE_DOCUMENT', documentId: 2, ...odd },
      ...Array(15).fill({ type: 'UPDATE_DOCUMENT', changeCategory: true, categoryId: null }),
    ],
  })
  expect(actions).toHaveLength(10)
  expect(actions.slice(0, 2)).toMatchObject([
    { documentId: 2, reason: '', title: null, method: null, changeCategory: false },
    { changeCategory: true, categoryId: null },
  ])
  expect(() => chat({ message: { text: '답변' } })).toThrow(
    'AI 대화 응답 형식이 올바르지 않습니다.',
  )
})

test('a shortcut leads to a known menu, and to a version only of a document', () => {
  const to = (target: string, versionId: number) => ({
    target,
    label: '열기',
    documentId: 12,
    versionId,
  })
  const { shortcuts } = chat({
    shortcuts: [
      to('admin', 5),
      { target: 'docs' },
      to('docs', 0),
      to('shared', 5),
      to('docs', 5),
      to('docs', 6),
    ],
  })
  expect(
    shortcuts.map(({ target, versionId, description }) => [target, versionId, description]),
  ).toEqual([
    ['docs', null, ''],
    ['shared', null, ''],
    ['docs', 5, ''],
  ])
})
