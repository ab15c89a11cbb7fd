import { describe, expect, it } from 'vitest'
import { fieldRowsToJson, jsonToFieldRows } from '../../../model/bodyFields.ts'
import { parseJson } from '../../../model/json/jsonText.ts'
import { createFieldRow } from '../../../model/newRows.ts'
import type { FieldEditRow } from '../../../model/rows.ts'
import { keepUnsaid } from './keepUnsaid.ts'

function field(depth: number, name: string, parts: Partial<FieldEditRow> = {}): FieldEditRow {
  return { ...createFieldRow('body'), id: `${depth}-${name}`, depth, name, ...parts }
}

describe('the table that a changed sample finds', () => {
  const said = { required: true, desc: '설명', length: '20' }
  const former = [
    field(0, 'id ', { ...said, type: 'NUMBER', example: '10.0' }),
    field(0, 'owner', { ...said, type: 'OBJECT' }),
    field(1, 'id', { ...said, enumValues: 'a, b' }),
    field(0, 'profile', said),
    field(3, 'id', said),
    field(0, 'items', { ...said, type: 'ARRAY' }),
    field(1, 'at', { ...said, example: '2026-04-01' }),
  ]
  const importSample = (json: string, over = former) =>
    keepUnsaid(jsonToFieldRows(parseJson(json) as Record<string, unknown>, 'body'), over)

  it('stays as it is where the sample holds what it showed, and has what is new', () => {
    const { pretty } = fieldRowsToJson(former)
    const [id, ...others] = former.filter(({ depth }) => depth < 3)
    const unchanged = [{ ...id, name: 'id' }, ...others]
    expect(importSample(pretty)).toEqual(unchanged)
    expect(importSample(pretty.replace(/}$/, ',"new":1}'))).toEqual([
      ...unchanged,
      field(0, 'new', { id: expect.any(String), type: 'NUMBER', example: '1' }),
    ])
  })

  it('takes the only row "items" for the list that is pasted, but not the member of an object', () => {
    const list = '[{"at":"","of":1}]'
    expect(importSample(list, former.slice(-2))).toMatchObject([
      { ...said, id: '0-items', name: '[]' },
      { ...said, id: '1-at' },
      { desc: '', type: 'NUMBER' },
    ])
    expect(importSample(list).map(({ desc }) => desc)).toEqual(['', '', ''])
  })

  it('keeps the type where there is null, and what lies below where there is nothing', () => {
    const [, owner, ofOwner] = former
    const items = former.slice(-2)
    expect(importSample('{"id":null,"owner":null,"items":[]}')).toEqual([
      { ...former[0], name: 'id', example: 'null' },
      owner,
      ofOwner,
      ...items,
    ])
    for (const item of ['{}', 'null', '[]', 'null,{"of":1}']) {
      expect(importSample(`{"owner":{},"items":[${item}]}`)).toEqual([owner, ofOwner, ...items])
    }
    expect(importSample('[]', items)).toMatchObject([{ ...said, name: '[]' }, items[1]])
  })

  it.each([
    ['{"id":11}', [{ ...said, id: '0-id ', type: 'NUMBER', example: '11' }]],
    ['{"id":"10"}', [{ ...said, id: '0-id ', type: 'STRING', example: '10', length: '' }]],
    [
      '{"profile":{"id":""}}',
      [
        { ...said, type: 'OBJECT', length: '' },
        { desc: '', depth: 1 },
      ],
    ],
    ['{"owner":""}', [{ ...said, type: 'STRING', length: '' }]],
    ['{"other":{"id":"a"}}', [{ desc: '' }, { desc: '', enumValues: '' }]],
  ])('takes from %s what it says, and nothing that belongs to another field', (json, rows) => {
    expect(importSample(json)).toMatchObject(rows)
  })
})
