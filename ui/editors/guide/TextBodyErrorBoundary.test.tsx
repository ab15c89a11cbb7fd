import { useState } from 'react'
import { flushSync } from 'react-dom'
import { createRoot } from 'react-dom/client'
import { expect, it } from 'vitest'
import { TextBodyErrorBoundary } from './TextBodyErrorBoundary.tsx'

function Body({ content }: { readonly content: string }) {
  if (content) throw new Error('broken')
  return 'editor'
}

function Guide() {
  const [content, setContent] = useState('broken')
  return (
    <TextBodyErrorBoundary content={content} onClearContent={() => setContent('')}>
      <Body content={content} />
    </TextBodyErrorBoundary>
  )
}

it('offers to empty a body that cannot be drawn, and then opens the editor', () => {
  const container = document.createElement('div')
  const root = createRoot(container, { onCaughtError: () => {} })
  flushSync(() => root.render(<Guide />))
  expect(container.textContent).toContain('본문 편집기를 열지 못했습니다.')
  flushSync(() => container.querySelector('button')?.click())
  expect(container.textContent).toBe('editor')
  root.unmount()
})
