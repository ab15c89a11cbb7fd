import { formatJson, isPlainObject, parseExactJson } from '../../json/exactJson.ts'
import { mergeWhole, ofEach, type Sides } from '../sides.ts'
import { type Members, readJson } from './members.ts'

const SAMPLES = [
  { sample: 'requestSample', list: 'requestMappings', side: 'source' },
  { sample: 'responseSample', list: 'responseMappings', side: 'target' },
] as const

/**
 * The samples of all three with the names that their fields get from the merge. Under two names, a field would else be
 * two members, and the merged sample have both.
 */
export function withMergedNames(specifications: Sides<Members>): Sides<Members> {
  let sides = specifications
  for (const { sample, list, side } of SAMPLES) {
    const isJson = (members: Members) => readJson(String(members[sample] ?? '')) !== null
    if (!Object.values(ofEach(specifications, isJson)).every(Boolean)) continue
    const fields = ofEach(specifications, (members) => readFields(members[list], side))
    const names = ofEach(fields, (all) => new Map(all.map(({ id, name }) => [id, name])))
    const mergedName = ({ id, name }: Field) => {
      const [base, theirs] = [names.base.get(id), names.theirs.get(id)]
      // What only the later side still has is kept like a new field.
      if (base === undefined || theirs === undefined) return name
      return mergeWhole({ base, mine: names.mine.get(id) ?? base, theirs }, String).value
    }
    // Of fields that share a name before or after, nothing tells whose the member is.
    const isClear = (own: readonly Field[]) => {
      const newPaths = new Map(own.map((field) => [pathOf(field), field.above + mergedName(field)]))
      const areOne = own.every(
        (field) => newPaths.get(pathOf(field)) === field.above + mergedName(field),
      )
      return areOne && new Set(newPaths.values()).size === newPaths.size
    }
    if (![fields.base, fields.mine, fields.theirs].every(isClear)) continue
    const rename = (members: Members, own: readonly Field[]) => {
      const renamed = own.filter((field) => mergedName(field) !== field.name)
      const newNames = new Map(renamed.map((field) => [pathOf(field), mergedName(field)]))
      return { ...members, [sample]: renameMembers(members[sample], newNames) }
    }
    sides = {
      base: rename(sides.base, fields.base),
      mine: rename(sides.mine, fields.mine),
      theirs: rename(sides.theirs, fields.theirs),
    }
  }
  return sides
}

/** `newNames` are those of the members at these paths. A text without any stays as it was typed. */
function renameMembers(text: unknown, newNames: ReadonlyMap<string, string>): unknown {
  if (newNames.size === 0 || typeof text !== 'string') return text
  const rename = (value: unknown, above: string): unknown => {
    if (Array.isArray(value)) return value.map((item) => rename(item, above))
    if (!isPlainObject(value)) return value
    const members = Object.entries(value).map(([name, inner]) => ({
      name,
      newName: newNames.get(above + name) ?? name,
      inner: rename(inner, above + name + BELOW),
    }))
    // What somebody has typed under a new name would be lost.
    const isTaken = new Set(members.map(({ newName }) => newName)).size < members.length
    return Object.fromEntries(
      members.map(({ name, newName, inner }) => [isTaken ? name : newName, inner]),
    )
  }
  const sample = parseExactJson(text.trim() || '{}')
  const renamed = formatJson(rename(sample, ''))
  return renamed === formatJson(sample) ? text : renamed
}

/** Between the names of a path. */
const BELOW = '\n'

interface Field {
  readonly id: string
  /** The path to its name. */
  readonly above: string
  readonly name: string
}

const pathOf = ({ above, name }: Field) => above + name

/** None where ids are missing, as in older documents: nothing then tells a new name from a new field. */
function readFields(list: unknown, side: 'source' | 'target'): readonly Field[] {
  if (!Array.isArray(list) || !list.every(isPlainObject)) return []
  const ids = new Set(list.map(({ id }) => id))
  if (ids.size < list.length) return []
  let path: string[] = []
  return list.flatMap(({ id, depth, [side]: field }) => {
    const name = isPlainObject(field) && typeof field.name === 'string' ? field.name.trim() : ''
    path = path.slice(0, Number(depth) || 0)
    const above = path.map((upper) => upper + BELOW).join('')
    path.push(name)
    return typeof id === 'string' && name ? [{ id, above, name }] : []
  })
}
