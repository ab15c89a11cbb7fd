import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { UrlText } from './BreakingText.tsx'

afterEach(cleanup)

it.each([
  ['https://api.example/v1/orders', 'https://api.example/|v1/|orders'],
  ['DELETE /orders/{id}', 'DELETE /orders/|{id}'],
  ['the guide (/docs/orders)', 'the guide (/docs/|orders)'],
])('breaks "%s" after a slash, but never leaves one alone', (text, parts) => {
  const { container } = render(<UrlText text={text} />)
  expect(container.innerHTML.replace(/<wbr>$/, '').replaceAll('<wbr>', '|')).toBe(parts)
})
