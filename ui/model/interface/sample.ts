import { formatJson, isPlainObject, parseExactJson } from '../../../contract/json/exactJson.ts'
import { ExactNumber, readNumberText } from '../../../contract/json/exactNumber.ts'
import { rowsToObject } from '../../../contract/json/rowObject.ts'
import type { InterfaceField, InterfaceMappingRow, InterfaceSpecContent } from './content.ts'
import { isContainerInterfaceField, type MappingSide } from './mappingRows.ts'

/** A sample JSON text, and the mappings of that moment. */
interface MappedSample {
  readonly rows: readonly InterfaceMappingRow[]
  readonly text: string
}

/**
 * Keeps the two samples of a content in step with its mappings, edit by edit. They follow from what was
 * typed into them last: a name that is half typed leaves no trace, and neither does what is taken back.
 */
export function keepSamplesInStep(opened: InterfaceSpecContent) {
  const follow = (side: MappingSide, typed: MappedSample) => {
    let shown = typed.text
    return (now: MappedSample): string => {
      if (now.text !== shown) typed = now
      shown = editedSample(side, typed, now.rows)
      return shown
    }
  }
  const requestSampleOf = follow('source', requestOf(opened))
  const responseSampleOf = follow('target', responseOf(opened))
  return (content: InterfaceSpecContent): InterfaceSpecContent => ({
    ...content,
    requestSample: requestSampleOf(requestOf(content)),
    responseSample: responseSampleOf(responseOf(content)),
  })
}

function requestOf({ requestMappings, requestSample }: InterfaceSpecContent): MappedSample {
  return { rows: requestMappings, text: requestSample }
}

function responseOf({ responseMappings, responseSample }: InterfaceSpecContent): MappedSample {
  return { rows: responseMappings, text: responseSample }
}

/**
 * The sample after its rows have become others. What is edited in a row changes the member of that row, in
 * every item of a list; all else stays as it was typed.
 */
export function editedSample(
  side: MappingSide,
  { rows: rowsBefore, text }: MappedSample,
  rows: readonly InterfaceMappingRow[],
): string {
  const [before, after] = [toFields(rowsBefore, side), toFields(rows, side)]
  if (!isEdited(before, after)) return text
  const sample = parseOrNothing(text)
  // A text that is no JSON may be half typed.
  if (sample === undefined && text.trim()) return text
  const whole = rowsToObject(rows, {
    nameOf: (row) => row[side].name,
    typeOf: (row) => row[side].type,
    plainValueOf: (row) => exampleValue(row[side]),
  })
  const old = sample ?? {}
  const edited = editInside(old, before, after, whole)
  return edited === old ? text : formatJson(edited)
}

/** A mapping on one side, with those below it. */
interface Field extends Pick<InterfaceField, 'name' | 'type' | 'example'> {
  readonly id: string
  readonly fields: readonly Field[]
}

/** Without the fields that have no place in the sample. */
function toFields(rows: readonly InterfaceMappingRow[], side: MappingSide): readonly Field[] {
  const root: Field[] = []
  const levels = [root]
  for (const { id, depth, [side]: field } of rows) {
    levels.length = Math.min(levels.length, depth + 1)
    const name = field.name.trim()
    const fields: Field[] = []
    if (!name || !levels[depth]) continue
    levels[depth].push({ id, name, type: field.type, example: field.example.trim(), fields })
    if (isContainerInterfaceField(field)) levels.push(fields)
  }
  return root
}

function isEdited(before: readonly Field[], after: readonly Field[]): boolean {
  return JSON.stringify(before) !== JSON.stringify(after)
}

/** `whole` is what the rows alone would make of it. What is empty takes all of that. */
function editInside(
  value: unknown,
  before: readonly Field[],
  after: readonly Field[],
  whole: unknown,
): unknown {
  if (!isEdited(before, after)) return value
  const hasValue = after.some((now) => setsValue(fieldLike(now, before), now))
  if (isEmpty(value)) return hasValue ? whole : value
  const wholeItem = Array.isArray(whole) ? whole[0] : whole
  const edit = (item: unknown) =>
    isPlainObject(item) ? editMembers(item, before, after, wholeItem) : item
  return Array.isArray(value) ? value.map(edit) : edit(value)
}

function editMembers(
  object: Readonly<Record<string, unknown>>,
  before: readonly Field[],
  after: readonly Field[],
  whole: unknown,
): unknown {
  const wholeOf = ({ name }: Field) => (isPlainObject(whole) ? (whole[name] ?? null) : null)
  const members = Object.entries(object).flatMap(([name, value]): [string, unknown][] => {
    const old = before.find((field) => field.name === name)
    const now = old ? fieldLike(old, after) : after.find((field) => field.name === name)
    if (now) return [[now.name, editValue(value, old, now, wholeOf(now))]]
    return old ? [] : [[name, value]]
  })
  let place = 0
  for (const now of after) {
    const found = members.findIndex(([name]) => name === now.name)
    if (found >= 0) {
      place = found + 1
    } else if (setsValue(fieldLike(now, before), now)) {
      members.splice(place, 0, [now.name, wholeOf(now)])
      place += 1
    }
  }
  return Object.fromEntries(members)
}

/** A member that was there before its row keeps its value as long as that fits. */
function editValue(value: unknown, old: Field | undefined, now: Field, whole: unknown): unknown {
  if (!isContainerInterfaceField(now)) {
    const hasNewExample = now.example !== '' && now.example !== old?.example
    const isMisfit = old !== undefined && now.type !== old.type && !fitsType(value, now)
    return hasNewExample || isMisfit ? whole : value
  }
  const inner = now.type === old?.type ? value : toContainer(value, now)
  return inner === undefined ? whole : editInside(inner, old?.fields ?? [], now.fields, whole)
}

/** The value in a container of the field's type, as far as it is one. */
function toContainer(value: unknown, { type }: Field): unknown {
  const items = Array.isArray(value) ? value : [value].filter(isPlainObject)
  if (type === 'ARRAY') return Array.isArray(value) || items.length > 0 ? items : undefined
  return items.find(isPlainObject)
}

/** Whether the edit says what the member holds, and not only what it is called. */
function setsValue(old: Field | undefined, now: Field): boolean {
  return (
    old?.type !== now.type ||
    old.example !== now.example ||
    now.fields.some((field) => setsValue(fieldLike(field, old.fields), field))
  )
}

function fieldLike({ id }: Field, fields: readonly Field[]): Field | undefined {
  return fields.find((field) => field.id === id)
}

function isEmpty(value: unknown): boolean {
  return typeof value === 'object' && value !== null && Object.keys(value).length === 0
}

function fitsType(value: unknown, { type }: Field): boolean {
  switch (type) {
    case 'NUMBER':
    case 'INT':
    case 'DECIMAL':
      return typeof value === 'number' || value instanceof ExactNumber
    case 'BOOLEAN':
      return typeof value === 'boolean'
    default:
      return typeof value === 'string'
  }
}

function exampleValue({ type, example }: InterfaceField): unknown {
  const text = example.trim()
  switch (type) {
    case 'OBJECT':
      return {}
    case 'ARRAY':
      return []
    case 'NUMBER':
    case 'INT':
    case 'DECIMAL':
      return readNumberText(text)
    case 'BOOLEAN':
      return text.toLowerCase() === 'true'
    default:
      return text
  }
}

function parseOrNothing(text: string): unknown {
  try {
    return parseExactJson(text)
  } catch {
    return undefined
  }
}
