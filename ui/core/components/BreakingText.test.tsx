import { cleanup, render } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { TitleText, UrlText } from './BreakingText.tsx'

afterEach(cleanup)

it.each([
  ['https://api.example/v1/orders', ['https://api.example/', 'v1/', 'orders']],
  ['DELETE /orders/{id}', ['DELETE /orders/', '{id}']],
  ['the guide (/docs/orders)', ['the guide (/docs/', 'orders)']],
  ['<last>true</last>', ['<last>true</last>']],
])('breaks "%s" after a slash, but leaves none alone', (text, parts) => {
  const { container } = render(<UrlText text={text} />)
  expect([...container.childNodes].flatMap((node) => node.textContent || [])).toEqual(parts)
})

it('breaks a title within its long names only', () => {
  const { container } = render(<TitleText title="GitHub: PostCustomersCustomer" />)
  const parts = [...container.childNodes].flatMap((node) => node.textContent || [])
  expect(parts).toEqual(['GitHub: ', 'Post', 'Customers', 'Customer'])
})
