import { expect, it } from 'vitest'
import { jsonToFieldRows } from '../../model/bodyFields.ts'
import { rowBeside } from './rowBeside.ts'
import { drawnRows, ROW_HEIGHT, rowsInView } from './rowsInView.ts'
import { placeRows } from './visibleRows.ts'

const ROWS = Array.from({ length: 1_000 }, (_, index) => `row ${index}`)
const HEIGHT = 800
const keep =
  (...kept: number[]) =>
  ({ place }: { readonly place: number }) =>
    kept.includes(place)

it.each([
  ['at its head', -200, 0, 18],
  ['inside', 300 * ROW_HEIGHT + 5, 300, 324],
  ['at its end', 990 * ROW_HEIGHT, 990, 999],
])('draws what is seen of a table %s, and little more', (_, top, first, last) => {
  const places = drawnRows(ROWS, rowsInView(top, HEIGHT), keep(first)).map(({ place }) => place)
  expect(places).toEqual(expect.arrayContaining([first, last]))
  expect(places.length).toBeLessThan(last - first + 40)
})

it.each([
  ['above the view', 2_000 * ROW_HEIGHT, HEIGHT],
  ['below it', -5_000, HEIGHT],
  ['hidden', 0, 0],
])('draws only the kept row of a table %s', (_, top, height) => {
  expect(drawnRows(ROWS, rowsInView(top, height), keep(7))).toEqual([{ row: 'row 7', place: 7 }])
})

it('keeps rows out of sight in their order', () => {
  const drawn = drawnRows(ROWS, { start: 5, end: 7 }, keep(9, 5, 2))
  expect(drawn.map(({ place }) => place)).toEqual([2, 5, 6, 9])
})

it('goes past cells that take no value, and ends with the table', () => {
  const rows = placeRows(jsonToFieldRows({ a: 1, b: { c: { d: 1 } }, e: [1] }, 'body'))
  const nameBeside = (name: string, column: string, step: 1 | -1) => {
    const from = rows.find(({ row }) => 'name' in row && row.name === name)?.id ?? ''
    const next = rows.find(({ id }) => id === rowBeside(rows, from, column, step))?.row
    return next && 'name' in next ? next.name : undefined
  }
  expect(nameBeside('a', 'example', 1)).toBe('d')
  expect(nameBeside('a', 'name', 1)).toBe('b')
  expect(nameBeside('d', 'example', -1)).toBe('a')
  expect(nameBeside('e', 'example', 1)).toBeUndefined()
  expect(nameBeside('a', 'example', -1)).toBeUndefined()
})
