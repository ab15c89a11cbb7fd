import { fireEvent, render, screen, within } from '@testing-library/react'
import { expect, it } from 'vitest'
import { InterfaceReading } from './InterfaceReading.tsx'

it('says at once what is required and how a value is converted, and all of it in its details', () => {
  const requestMappings = [
    { source: { name: 'orderId', required: true }, target: { name: 'ORD_NO' }, rule: 'Drop zeros' },
  ]
  render(<InterfaceReading content={JSON.stringify({ requestMappings })} description="" />)
  const mappings = within(screen.getByRole('table', { name: '요청 데이터' }))
  const row = mappings.getByRole('row', { name: /orderId/ })
  expect(row.textContent).toBe('orderIdSTRING 필수-Drop zeros상세ORD_NOSTRING-')

  fireEvent.click(mappings.getByRole('button', { name: '상세' }))
  const details = mappings.getByText('변환 규칙').closest('tr')
  expect(details?.textContent).toBe('길이-필수예시-변환 규칙Drop zeros길이-선택예시-')
  expect(row.textContent).toBe('orderIdSTRING 필수-상세ORD_NOSTRING-')
})
