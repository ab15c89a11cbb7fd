import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { OverviewSection } from './OverviewSection.tsx'

afterEach(cleanup)

it.each([
  ['', false],
  ['Begun before', true],
])('opens the fold of the memo "%s" only where it would hide something', (text, isOpen) => {
  const view = (memo: string) => (
    <OverviewSection
      id="overview"
      path={aDocumentForm()}
      description=""
      change={() => {}}
      baseUrl={null}
      versionMemo={{ text: memo, onChange: () => {} }}
    />
  )
  const { container, rerender } = render(view(text))
  const fold = container.querySelector('details')
  expect(fold?.open).toBe(isOpen)
  // It stays as it is while somebody writes, or empties the field.
  rerender(view(text ? '' : 'a'))
  expect(fold?.open).toBe(isOpen)
})
