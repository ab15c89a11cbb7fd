import { LIST_ROW, membersBelow, VALUE_ROW } from '../../contract/api/jsonExample.ts'
import type { BodyFieldRowBody, FieldType } from '../../contract/api/rows.ts'
import { isNumber, isObject, textOf, type Value } from './values.ts'

/** A row without its place. */
export type Field = Omit<BodyFieldRowBody, 'depth' | 'sortOrder'>

export const EMPTY_FIELD: Field = {
  fieldName: '',
  type: 'STRING',
  required: false,
  exampleValue: '',
  defaultValue: '',
  enumValues: '',
  description: '',
  length: '',
}

/** More rows than anybody reads; files that refer back and forth would else unfold without end. */
export const MOST_FIELDS = 500

/** The editor shows no more levels. */
const MOST_LEVELS = 50

/** What the rows of a body leave out: some for want of space, others because no row can say it. */
export type FieldGap = 'largeBody' | 'structure'

export interface BodyFields {
  readonly rows: readonly BodyFieldRowBody[]
  readonly gaps: readonly FieldGap[]
}

/** A row, and those below it, which are made only when there is space for them. */
export interface Branch {
  readonly field: Field
  readonly below: () => Iterable<Branch>
  readonly hasGap?: boolean
  /** Called with the finished row. */
  readonly onRow?: ((row: BodyFieldRowBody) => void) | undefined
  /** How the schema wants it written in XML, and the items of a list. */
  readonly xml?: Value
  readonly itemXml?: Value
}

export interface KeptBranch {
  readonly branch: Branch
  readonly members: readonly KeptBranch[]
}

interface Growing extends KeptBranch {
  readonly members: Growing[]
}

export function collectFields(roots: Iterable<Branch>, mostRows = MOST_FIELDS): BodyFields {
  const { branches, gaps } = collectBranches(roots, mostRows)
  const rows: BodyFieldRowBody[] = []
  addRows(rows, branches, 0)
  return { rows, gaps }
}

/** Takes rows level by level and on each in turns from every branch, so that none of them stays empty. */
export function collectBranches(
  roots: Iterable<Branch>,
  mostRows: number,
): { readonly branches: readonly KeptBranch[]; readonly gaps: readonly FieldGap[] } {
  const top: Growing[] = []
  const gaps = new Set<FieldGap>()
  let left = mostRows
  let open = [{ members: top, rest: roots[Symbol.iterator]() }]
  for (let level = 0; open.length > 0; level += 1) {
    const kept: Growing[] = []
    while (open.length > 0) {
      open = open.filter(({ members, rest }) => {
        const next = rest.next()
        if (next.done) return false
        if (left === 0 || level > MOST_LEVELS) {
          gaps.add('largeBody')
          return false
        }
        left -= 1
        if (next.value.hasGap) gaps.add('structure')
        const taken: Growing = { branch: next.value, members: [] }
        members.push(taken)
        kept.push(taken)
        return true
      })
    }
    open = kept.map(({ branch, members }) => ({
      members,
      rest: branch.below()[Symbol.iterator](),
    }))
  }
  return { branches: top, gaps: [...gaps] }
}

function addRows(rows: BodyFieldRowBody[], branches: readonly KeptBranch[], depth: number) {
  for (const { branch, members } of branches) {
    const row = rowAt(branch.field, depth, rows.length)
    rows.push(row)
    branch.onRow?.(row)
    addRows(rows, members, depth + 1)
  }
}

/** Names each member, since V8 takes many times longer to add some after a spread. */
function rowAt(field: Field, depth: number, sortOrder: number): BodyFieldRowBody {
  return {
    fieldName: field.fieldName,
    type: field.type,
    required: field.required,
    exampleValue: field.exampleValue,
    defaultValue: field.defaultValue,
    enumValues: field.enumValues,
    description: field.description,
    length: field.length,
    depth,
    sortOrder,
  }
}

/** The rows that describe a sample, as the editor makes them from a pasted one. */
export function fieldsOfSample(sample: unknown, mostRows = MOST_FIELDS): BodyFields {
  return collectFields(sampleBranches(rootMembers(sample)), mostRows)
}

/** A body that is no object is described by one row. */
function rootMembers(sample: unknown): Readonly<Record<string, unknown>> {
  if (isObject(sample)) return sample
  if (sample === undefined || sample === null) return {}
  return { [Array.isArray(sample) ? LIST_ROW : VALUE_ROW]: sample }
}

export function* sampleBranches(members: Readonly<Record<string, unknown>>): Iterable<Branch> {
  for (const [fieldName, value] of Object.entries(members)) {
    const inner = membersBelow(value)
    yield {
      field: {
        ...EMPTY_FIELD,
        fieldName: fieldName.trim(),
        type: typeOfSample(value),
        exampleValue: inner ? '' : exampleText(value),
      },
      below: () => (inner ? sampleBranches(inner) : []),
    }
  }
}

export function typeOfSample(value: unknown): FieldType {
  if (Array.isArray(value)) return 'ARRAY'
  if (isObject(value)) return 'OBJECT'
  if (isNumber(value)) return 'NUMBER'
  if (typeof value === 'boolean') return 'BOOLEAN'
  return typeof value === 'string' && ISO_DATE.test(value.trim()) ? 'ISO8601' : 'STRING'
}

const ISO_DATE = /^\d{4}-\d{2}-\d{2}([T ]\d{2}:\d{2}(:\d{2}(\.\d{1,3})?)?(Z|[+-]\d{2}:\d{2})?)?$/

/** Empty for values whose members are described by rows of their own. */
export function exampleText(value: unknown): string {
  if (value === null) return 'null'
  return isObject(Array.isArray(value) ? value[0] : value) ? '' : textOf(value)
}
