import { expect, it } from 'vitest'
import { aField, aHeader, anError, aParameter } from '../sheet/sampleVersions.ts'
import { diffBodyFields, diffErrorResponses, diffHeaders, diffParameters } from './rowKinds.ts'

it.each([
  [
    'a change stands in its place, what is gone at the end',
    diffHeaders([aHeader('A'), aHeader('B', '1')], [aHeader('B', '2'), aHeader('C')]),
    ['b-removed-0', 'b-added-0', 'c-added-1', 'a-removed-tail-0'],
  ],
  [
    'order and surrounding blanks mark nothing',
    diffHeaders([aHeader('A', '1'), aHeader('B')], [aHeader('B '), aHeader('A', ' 1')]),
    ['b-same-0', 'a-same-1'],
  ],
  [
    'another case is a change of the same row',
    diffHeaders([aHeader('Accept')], [aHeader('accept')]),
    ['accept-removed-0', 'accept-added-0'],
  ],
  [
    'a path and a query parameter never match',
    diffParameters([aParameter('id', { location: 'PATH' })], [aParameter('id')]),
    ['QUERY:id-added-0', 'PATH:id-removed-tail-0'],
  ],
  [
    'rows of one key are paired in order',
    diffErrorResponses([anError(null, 'x'), anError(null, 'y')], [anError(null, 'x')]),
    ['none-same-0', 'none-removed-tail-1'],
  ],
  [
    'an error differs by its fields',
    diffErrorResponses([anError(400)], [{ ...anError(400), fields: [aField('code')] }]),
    ['400-removed-0', '400-added-0'],
  ],
])('%s', (_, entries, ids) => {
  expect(entries.map(({ id }) => id)).toEqual(ids)
})

it.each([
  ['moved under another parent', 'a, x,b', 'a,b, x', ['-a.x', '+b.x']],
  ['moved under a new parent', 'a, x', 'a,b, x', ['+b', '-a.x', '+b.x']],
  ['left by a parent that is gone', 'a, x,b', 'b, x', ['-a.x', '+b.x', '-a']],
  ['under a renamed parent', 'a, x,  y', 'b, x,  y', ['+b', '-a']],
  ['moved to another depth', 'a,x', 'a, x', ['+a.x', '-x']],
  ['with a new namesake before it', 'a,b, id', 'a, id,b, id', ['+a.id']],
  ['whose parents change places', 'a, id,b, id', 'b, id,a, id', []],
])('marks of a field %s just what changed', (_, previous, current, marks) => {
  const fieldsOf = (outline: string) => outline.split(',').map((name) => aField(name))
  const marked = diffBodyFields(fieldsOf(previous), fieldsOf(current))
    .filter(({ kind }) => kind !== 'unchanged')
    .map(({ kind, row }) => `${kind === 'added' ? '+' : '-'}${row.path}`)
  expect(marked).toEqual(marks)
})
