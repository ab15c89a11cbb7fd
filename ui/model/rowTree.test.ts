import { describe, expect, it } from 'vitest'
import type { FieldType } from '../../contract/api/rows.ts'
import {
  insertFieldRow,
  insertRowAfter,
  moveFieldSubtree,
  moveRow,
  removeFieldRow,
  type TreeRow,
} from './rowTree.ts'

interface Row extends TreeRow {
  readonly type: FieldType
}

/** Ids, each behind as many dots as its depth. */
const rows: readonly Row[] = 'a .b ..c .d e f .g'.split(' ').map((text) => ({
  id: text.replaceAll('.', ''),
  depth: text.lastIndexOf('.') + 1,
  type: /[abf]/.test(text) ? 'OBJECT' : 'STRING',
}))
const show = (list: readonly Row[]) => list.map(({ id, depth }) => '.'.repeat(depth) + id).join(' ')
const added: Row = { id: 'x', depth: 0, type: 'STRING' }

describe('rows that are a tree', () => {
  it.each([
    ['a row goes with what is below it', removeFieldRow(rows, 'a'), 'e f .g'],
    ['a row comes last in a container', insertFieldRow(rows, 'a', added), 'a .b ..c .d .x e f .g'],
    ['a row comes after a plain one', insertFieldRow(rows, 'c', added), 'a .b ..c ..x .d e f .g'],
    ['a row comes last of all', insertFieldRow(rows, null, added), 'a .b ..c .d e f .g x'],
    ['a subtree moves up', moveFieldSubtree(rows, 'f', 'a', 'before'), 'f .g a .b ..c .d e'],
    ['a subtree moves down', moveFieldSubtree(rows, 'a', 'f', 'after'), 'e f .g a .b ..c .d'],
    ['siblings change places', moveFieldSubtree(rows, 'd', 'b', 'before'), 'a .d .b ..c e f .g'],
    ['one row alone is added', insertRowAfter(rows, 'e', added), 'a .b ..c .d e x f .g'],
    ['one row alone is moved', moveRow(rows, 'e', 'a', 'before'), 'e a .b ..c .d f .g'],
  ])('%s', (_, edited, shown) => {
    expect(show(edited)).toBe(shown)
  })

  it.each([
    ['the row is gone', removeFieldRow(rows, 'x')],
    ['the levels differ', moveFieldSubtree(rows, 'd', 'a', 'before')],
    ['the parents differ', moveFieldSubtree(rows, 'd', 'g', 'after')],
    ['it is there already', moveFieldSubtree(rows, 'a', 'e', 'before')],
    ['the row moves to itself', moveRow(rows, 'a', 'a', 'after')],
  ])('stay the same list when %s', (_, edited) => {
    expect(edited).toBe(rows)
  })
})
