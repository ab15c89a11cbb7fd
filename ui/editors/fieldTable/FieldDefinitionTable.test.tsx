import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { jsonToFieldRows } from '../../model/bodyFields.ts'
import { createFieldRow, createParameterRow } from '../../model/newRows.ts'
import { toFieldPayload, toParameterPayload } from '../../model/rows.ts'
import { insertFieldRow } from '../../model/rowTree.ts'
import { FieldDefinitionTable } from './FieldDefinitionTable.tsx'

afterEach(cleanup)

const cellTexts = () =>
  screen
    .getAllByRole<HTMLTableRowElement>('row')
    .slice(1)
    .map((row) => Array.from(row.cells, (cell) => cell.textContent))
const names = () =>
  cellTexts()
    .map(([name]) => name)
    .join(' ')
const press = (name: string) => fireEvent.click(screen.getByRole('button', { name }))

const COMMON = { type: 'NUMBER', required: true, defaultValue: '1', enumValues: '1, ,2,1' } as const
const FIELD = { ...createFieldRow('body'), ...COMMON, name: 'page', desc: '쪽', example: '2' }
const PARAMETER = {
  ...createParameterRow('query', 'page'),
  ...COMMON,
  description: '쪽',
  value: '2',
}

it.each([
  ['an edited field', [FIELD]],
  ['a stored field', toFieldPayload([FIELD])],
  ['an edited parameter', [PARAMETER]],
  ['a stored parameter', toParameterPayload([PARAMETER])],
])('shows %s', (_, rows) => {
  render(<FieldDefinitionTable rows={rows} includeLength={false} />)
  expect(cellTexts()).toEqual([['page', '쪽', 'NUMBER', '예', '2', '1', '12']])
})

it('shows thousands of allowed values only when asked', () => {
  const enumValues = Array.from({ length: 3000 }, (_, index) => `V${index}`).join(', ')
  render(<FieldDefinitionTable rows={[{ ...FIELD, enumValues }]} />)
  const chipCount = () => screen.getAllByText(/^V\d+$/).length
  expect(chipCount()).toBeLessThan(50)
  press('외 2980개')
  expect(chipCount()).toBe(3000)
})

it('tells screen readers of all rows, although only the first are drawn', () => {
  const rows = Array.from({ length: 600 }, (_, id) => ({ ...FIELD, id: String(id) }))
  render(<FieldDefinitionTable rows={rows} />)
  expect(screen.getByRole('table').getAttribute('aria-rowcount')).toBe('601')
  expect(screen.getAllByRole('row')[3]?.getAttribute('aria-rowindex')).toBe('4')
})

it('shows the example of a list only where no children describe it', () => {
  const rows = jsonToFieldRows({ tags: ['a'], items: [{ id: 1 }], empty: {} }, 'body')
  render(<FieldDefinitionTable rows={rows.map((row) => ({ ...row, example: row.name }))} />)
  expect(cellTexts().map((cells) => cells[5])).toEqual(['tags', '-', 'id', '-'])
})

it('folds a subtree, and opens only the branches above a new row', () => {
  const rows = jsonToFieldRows({ a: { b: { c: 1 }, d: { e: 1 } }, f: { g: 1 } }, 'body')
  const { rerender } = render(<FieldDefinitionTable rows={rows} />)
  press('b 접기')
  expect(names()).toBe('a b d e f g')
  for (const name of ['d 접기', 'a 접기', 'f 접기']) press(name)
  rerender(<FieldDefinitionTable rows={[...rows]} />)
  expect(names()).toBe('a f')

  const added = { ...createFieldRow('body'), name: 'new' }
  rerender(<FieldDefinitionTable rows={insertFieldRow(rows, rows[4]?.id, added)} />)
  expect(names()).toBe('a b d e new f')
})
