import { expect, it } from 'vitest'
import { createParameterRow } from '../newRows.ts'
import type { ParameterEditRow } from '../rows.ts'
import {
  appendPathRow,
  type EditedPath,
  insertPathRowAfter,
  pathBehind,
  removePathRow,
  renamePathRow,
  typePath,
} from './pathEdits.ts'

const row = (key: string, id: string) => ({
  ...createParameterRow('path', key),
  id,
  description: id,
})
const shown = ({ endpointTemplate, pathParams }: EditedPath) =>
  `${endpointTemplate} ${pathParams.map(({ key, description }) => `${key}=${description}`).join(' ')}`

it.each([
  ['a parameter in front', ['/{/{a}/{b}', '/{t/{a}/{b}', '/{t}/{a}/{b}'], 't= a=A b=B'],
  ['a retyped brace', ['/{a/{b}', '/{a}/{b}'], 'a=A b=B'],
  ['cutting and pasting', ['', '/x/{b}/{a}'], 'b=B a=A'],
  ['another name', ['/{}/{b}', '/{c}/{b}'], 'c=A b=B'],
  [
    'a name after a blank one was dropped',
    ['/{a}/{b}/{}', '/{a}/{b}', '/{}/{b}', '/{c}/{b}'],
    'c=A b=B',
  ],
  [
    'a parameter that came back and is typed twice',
    ['/{b}', '/{a}/{b}', '/{a}/{b}/{a}'],
    'a=A b=B a=',
  ],
])('keeps the descriptions through %s', (_, texts, expected) => {
  let typed = {
    path: {
      endpointTemplate: '/{a}/{b}',
      pathParams: [row('a', 'A'), row('b', 'B')],
    } as EditedPath,
    fallenRows: [] as readonly ParameterEditRow[],
  }
  for (const text of texts) typed = typePath(typed.path, text, typed.fallenRows)
  expect(shown(typed.path)).toBe(`${texts.at(-1)} ${expected}`)
})

it.each([
  ['http://a.b/v2/orders/{id}', '/orders/{id}'],
  ['https://a.b/v2', ''],
  ['https://a.b/v20/orders', '/v20/orders'],
  ['http://c.d:80/v2/orders', '/v2/orders'],
  // While it is typed, nobody knows yet.
  ['https://a.b/', 'https://a.b/'],
  ['https://c.d', 'https://c.d'],
  ['/orders?to=http://c.d/', '/orders?to=http://c.d/'],
])('under the base URL https://a.b/v2/ the address %s is the path "%s"', (typed, path) => {
  expect(pathBehind('https://a.b/v2/', typed)).toBe(path)
})

const TWINS = { endpointTemplate: '/x/{}/y/{}', pathParams: [row('', 'A'), row('', 'B')] }
const DRAGGED = { endpointTemplate: '/{a}/{b}', pathParams: [row('b', 'B'), row('a', 'A')] }

it.each([
  [renamePathRow(TWINS, 'B', 'id'), '/x/{}/y/{id} =A id=B'],
  [renamePathRow(TWINS, 'A', '{id}'), '/x/{id}/y/{} id=A =B'],
  [removePathRow(TWINS, 'B'), '/x/{}/y =A'],
  [insertPathRowAfter(TWINS, 'A', row('', 'C')), '/x/{}/{}/y/{} =A =C =B'],
  [insertPathRowAfter(TWINS, 'gone', row('', 'C')), '/x/{}/y/{}/{} =A =B =C'],
  [renamePathRow(DRAGGED, 'A', 'b'), '/{b}/{b} b=A b=B'],
  [removePathRow(DRAGGED, 'B'), '/{a} a=A'],
  [appendPathRow(DRAGGED, row('a', 'C')), '/{a}/{b}/{a} a=A b=B a=C'],
])('changes the placeholder of the very row %#', (path, expected) => {
  expect(shown(path)).toBe(expected)
})
