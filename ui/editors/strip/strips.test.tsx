import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { NO_MESSAGE } from '../../core/message.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { DocumentEditorHeader } from './DocumentEditorHeader.tsx'
import { DocumentViewerHeader } from './DocumentViewerHeader.tsx'

afterEach(cleanup)

const STRIP = { workspaceName: 'Team', message: NO_MESSAGE, actions: null }

it.each([
  ['PUBLISHED', 'REJECTED', 'GET', ['GET', '반려'], 'app-badge-danger'],
  ['PUBLISHED', null, null, ['API 문서', '정식 문서'], 'app-badge-success'],
  ['DRAFT', 'REVIEW_REQUESTED', 'PUT', ['PUT', '검토 요청'], 'app-badge-warning'],
  ['DRAFT', null, 'GET', ['GET'], 'docs-method-badge-get'],
] as const)('marks a %s document with the draft %s', (status, draftStatus, method, texts, tone) => {
  const { container } = render(
    <DocumentViewerHeader
      strip={{ ...STRIP, status, draftStatus }}
      document={{ title: 'Orders', documentType: 'API', method, endpoint: null }}
    />,
  )
  const badges = [...container.querySelectorAll('.docs-strip-badges > *')]
  expect(badges.map((badge) => badge.textContent)).toEqual(texts)
  expect(badges.at(-1)?.classList).toContain(tone)
})

it('keeps an empty title empty, and reports title and method', () => {
  let form = aDocumentForm({ title: '' })
  render(
    <DocumentEditorHeader
      strip={{ ...STRIP, onBack: () => {}, onMessage: () => {} }}
      form={form}
      change={(update) => {
        form = update(form)
      }}
    />,
  )
  const title = screen.getByRole('textbox', { name: '문서 제목' })
  expect(title).toMatchObject({ value: '', placeholder: '제목 없는 API 문서' })
  fireEvent.change(title, { target: { value: ' 주문' } })
  fireEvent.change(screen.getByRole('combobox'), { target: { value: 'PATCH' } })
  expect(form).toMatchObject({ title: ' 주문', method: 'PATCH' })
})
