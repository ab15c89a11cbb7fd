import { fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { expect, it } from 'vitest'
import { EMPTY_SAMPLE } from '../../model/interface/content.ts'
import { EDITING_CONTROLS } from './editingControls.tsx'

function SampleEditor() {
  const [value, setValue] = useState(EMPTY_SAMPLE)
  return (
    <>
      <EDITING_CONTROLS.Sample label="Sample" value={value} onChange={setValue} />
      <output>{value}</output>
    </>
  )
}

it('takes a pasted sample alone, and braces as they are typed', () => {
  render(<SampleEditor />)
  const field = screen.getByRole<HTMLTextAreaElement>('textbox')
  expect(field.value).toBe('')
  for (const [typed, stored] of [
    ['{"a": 1}', '{"a": 1}'],
    [EMPTY_SAMPLE, EMPTY_SAMPLE],
    ['', ''],
  ] as const) {
    fireEvent.change(field, { target: { value: typed } })
    expect([field.value, screen.getByRole('status').textContent]).toEqual([typed, stored])
  }
})
