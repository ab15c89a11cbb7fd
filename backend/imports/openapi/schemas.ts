import { LIST_ROW, VALUE_ROW } from '../../../contract/api/jsonExample.ts'
import { FILE_EXAMPLE, type FieldType } from '../../../contract/api/rows.ts'
import type { UnreadFields } from '../analysis.ts'
import type { Body } from '../bodies.ts'
import {
  type BodyFields,
  type Branch,
  collectBranches,
  collectFields,
  exampleText,
  type Field,
  fieldsOfSample,
  sampleBranches,
} from '../fields.ts'
import { withDeprecation } from '../remarks.ts'
import { plainText } from '../texts/plainText.ts'
import { enumText, isObject, listOf, member, objectOf, textOf, type Value } from '../values.ts'
import { allowedIn, exampleOf, isFile, lengthOf, parsed, typeOf } from './keywords.ts'
import type { References } from './references.ts'
import { xmlSample } from './xmlSample.ts'

/** A schema with everything it refers to merged into one. */
interface Shape {
  readonly schema: Value
  readonly type: FieldType
  readonly properties: ReadonlyMap<string, unknown>
  readonly required: ReadonlySet<string>
  /** Describes members that no row can show. */
  readonly hasGap: boolean
  /** Stands for the schema wherever it is referred to, so that a circle can be seen. */
  readonly identity: object
  /** Made when it is first asked for: the same few schemas describe most rows of a file. */
  description?: Description
}

/** What a body belongs to. Two are forms, of which the one in parts may hold files. */
export type Side = 'REQUEST' | 'PARTS' | 'PAIRS' | 'RESPONSE'

/** Marks the members that stand only on the other side. */
const hidingOn = (side: Side) => (side === 'RESPONSE' ? 'writeOnly' : 'readOnly')

/** The way to a row. */
interface Way {
  readonly side: Side
  /** What it leads through, so that no schema is shown inside itself. */
  readonly open: readonly Shape[]
}

interface Description
  extends Pick<Field, 'defaultValue' | 'enumValues' | 'description' | 'length'> {
  readonly type: FieldType
  readonly example: unknown
}

/** With one of these, a schema may say elsewhere what it is. */
const COMPOSING = ['$ref', 'allOf', 'oneOf', 'anyOf']
/** What a schema without a type keeps when it is declared again. The earlier example may be none of its values. */
const KEPT = ['type', 'format', 'enum', 'items', 'properties', 'description']

const NO_PROPERTIES: Shape['properties'] = new Map()
const NONE_REQUIRED: Shape['required'] = new Set()

/** What a value without a schema is. */
const NO_SHAPE: Shape = {
  schema: {},
  type: 'STRING',
  properties: NO_PROPERTIES,
  required: NONE_REQUIRED,
  hasGap: false,
  identity: {},
}

export class Schemas {
  readonly #references: References
  readonly #shapes = new Map<object, Shape>()
  /** Those for whose examples another one of several schemas is shown, by that. */
  readonly #suitedShapes = new Map<unknown, Map<object, Shape>>()
  /** Those that are merged of something in another file. */
  readonly #partial = new Set<Shape>()
  readonly unread: UnreadFields
  readonly #fields = {
    REQUEST: new Map<object, BodyFields>(),
    PARTS: new Map<object, BodyFields>(),
    PAIRS: new Map<object, BodyFields>(),
    RESPONSE: new Map<object, BodyFields>(),
  } satisfies Record<Side, unknown>
  readonly #mostRows: number

  constructor(references: References, mostRows: number, unread: UnreadFields) {
    this.#references = references
    this.unread = unread
    this.#mostRows = mostRows
  }

  /** The rows of a JSON body. Examples fill in what the schema doesn't show. */
  fields(schema: unknown, example: unknown, side: Side): BodyFields {
    const { target, beside } = this.#references.follow(schema)
    if (!target || example !== undefined || Object.keys(beside).length > 0) {
      return this.#collect(schema, example, side)
    }
    // Most operations of a file answer with the same errors.
    const known = this.#fields[side].get(target)
    if (known) return known
    const outerBefore = this.#references.outerCount
    const fields = this.#collect(target, example, side)
    // References that lead out of the file are told of wherever they occur.
    if (this.#references.outerCount === outerBefore) this.#fields[side].set(target, fields)
    return fields
  }

  /** An XML text that shows all of a schema; empty when there is none. */
  xml(schema: unknown, example: unknown, side: Side): Pick<Body, 'xml' | 'gaps'> {
    const shape = this.shape(schema)
    if (!shape) return { xml: '', gaps: [] }
    const name = nameOf(schema) ?? nameOf(shape.schema.items) ?? 'root'
    const root = this.#branch(name, true, schema, example, { side, open: [] })
    const { branches, gaps } = collectBranches([root], this.#mostRows)
    return { xml: xmlSample(branches), gaps }
  }

  #collect(schema: unknown, example: unknown, side: Side): BodyFields {
    const outerBefore = this.#references.outerCount
    const shape = this.shape(schema, example)
    if (shape) this.#valuesOf(shape)
    const isPartial = this.#references.outerCount > outerBefore
    const fields = this.#rowsOf(shape, schema, example, side)
    if (isPartial) this.unread.add(fields.rows)
    return fields
  }

  #rowsOf(shape: Shape | undefined, schema: unknown, example: unknown, side: Side): BodyFields {
    if (!shape) return fieldsOfSample(example, this.#mostRows)
    const { type } = shape
    if (type === 'OBJECT' && this.#hasMembers(shape)) {
      const members = this.#members(shape, example, { side, open: [shape] })
      const { rows, gaps } = collectFields(members, this.#mostRows)
      return { rows, gaps: shape.hasGap ? [...new Set([...gaps, 'structure' as const])] : gaps }
    }
    if (type === 'OBJECT' || (type === 'STRING' && shape.schema.type === undefined)) {
      return fieldsOfSample(example ?? exampleOf(shape.schema), this.#mostRows)
    }
    const name = type === 'ARRAY' ? LIST_ROW : VALUE_ROW
    const root = this.#branch(name, true, schema, example, { side, open: [] })
    return collectFields([root], this.#mostRows)
  }

  shape(value: unknown, example?: unknown): Shape | undefined {
    const { target, beside, isOuter } = this.#references.follow(value)
    // What stands beside a reference is read wherever that leads.
    if (isOuter) return Object.keys(beside).length > 0 ? this.shape(beside) : undefined
    if (!target) return undefined
    const outerBefore = this.#references.outerCount
    const suited = this.#suited(target, example ?? exampleOf(target))
    const shape = suited ?? this.#shapes.get(target) ?? this.#merge(target)
    if (this.#references.outerCount > outerBefore) this.#partial.add(shape)
    else if (this.#partial.has(shape)) this.#references.tellOuter()
    if (Object.keys(beside).length === 0) return shape
    const schema = this.#references.merge(shape.schema, beside)
    const type = typeOf(schema, shape.properties)
    return { ...shape, schema, type, description: undefined }
  }

  /** Of several possible schemas the first one is shown, unless the example belongs to another. */
  #suited(schema: Value, example: unknown): Shape | undefined {
    const usual = firstBranch(schema, this.#references)
    if (usual === undefined || !isObject(example)) return undefined
    const branches = [usual, ...branchesOf(schema, this.#references)]
    const suited = branches.find((branch) => this.#allows(example, branch, schema))
    if (suited === undefined || suited === usual) return undefined
    const shapes = this.#suitedShapes.get(suited) ?? new Map<object, Shape>()
    this.#suitedShapes.set(suited, shapes)
    return shapes.get(schema) ?? this.#merge(schema, suited, shapes)
  }

  /** Whether one of them has all members of an example, with their values. */
  #allows(example: Value, branch: unknown, schema: Value): boolean {
    const parts = [...this.#partsOf(branch), schema].map(({ properties }) => properties)
    return Object.entries(example).every(([name, value]) => {
      const holder = parts.find((part) => member(part, name) !== undefined)
      const property = this.#references.peek(member(holder, name))
      const allowed = listOf(property && allowedIn(property)).map(textOf)
      return property !== undefined && (allowed.length === 0 || allowed.includes(textOf(value)))
    })
  }

  /** The schema and all that it extends. Most are not shown, so nothing is told of them. */
  #partsOf(schema: unknown, parts = new Set<Value>()): ReadonlySet<Value> {
    const target = this.#references.peek(schema)
    if (!target || parts.has(target)) return parts
    parts.add(target)
    for (const part of listOf(target.allOf)) this.#partsOf(part, parts)
    return parts
  }

  /** What a parameter, header or field shows beside its name. */
  describe(schema: unknown): Description {
    return this.#describe(this.shape(schema) ?? NO_SHAPE)
  }

  #describe(shape: Shape): Description {
    const { schema, type } = shape
    // Asked for each time, since they may lie in another file.
    const items = this.shape(schema.items)?.schema
    if (shape.description) return shape.description
    shape.description = {
      type,
      example: exampleOf(schema),
      defaultValue: textOf(schema.default),
      enumValues: enumText(allowedIn(schema) ?? (items && allowedIn(items))),
      description: withDeprecation(schema, plainText(textOf(schema.description))),
      length: lengthOf(schema),
    }
    return shape.description
  }

  #merge(
    schema: Value,
    branch = firstBranch(schema, this.#references),
    shapes = this.#shapes,
  ): Shape {
    const parts = this.#references.list(schema.allOf)
    const all = branch === undefined ? parts : [...parts, branch]
    const { properties: members, required, enum: values } = schema
    const properties = isObject(members)
      ? new Map(Object.entries(this.#references.members(members)))
      : NO_PROPERTIES
    const said = isObject(values) ? { ...schema, enum: this.#references.list(values) } : schema
    // Whoever refers to a schema that is still being merged gets what it says itself.
    const own: Shape = {
      schema: said,
      type: typeOf(said, properties),
      properties,
      required: required ? new Set(this.#references.list(required).map(String)) : NONE_REQUIRED,
      hasGap: this.#hasGap(schema, branch),
      identity: schema,
    }
    shapes.set(schema, own)
    if (all.length === 0) return own
    const merged = all.flatMap((part) => this.shape(part) ?? [])
    const sources = [...merged, own]
    for (const { schema, properties, required } of sources) {
      this.#references.countCopied(Object.keys(schema).length + properties.size + required.size)
    }
    const [only] = merged
    const mergedSchema = Object.assign({}, ...merged.map((part) => part.schema), said)
    const mergedProperties = new Map<string, unknown>()
    for (const [name, property] of sources.flatMap((part) => [...part.properties])) {
      mergedProperties.set(name, this.#again(mergedProperties.get(name), property))
    }
    const shape: Shape = {
      schema: mergedSchema,
      type: typeOf(mergedSchema, mergedProperties),
      properties: mergedProperties,
      required: new Set(sources.flatMap((part) => [...part.required])),
      hasGap: sources.some((part) => part.hasGap),
      // A wrapper that only adds a description is the same schema.
      identity: merged.length === 1 && only && own.properties.size === 0 ? only.identity : schema,
    }
    shapes.set(schema, shape)
    return shape
  }

  /** What is declared again, such as with fewer values, is still what it was, as far as it says nothing else. */
  #again(earlier: unknown, later: unknown): unknown {
    if (!isObject(later) || COMPOSING.some((name) => name in later)) return later
    const names = later.type === undefined ? KEPT : ['description']
    // The earlier one may lie in another file, and need not be known then.
    if (names.every((name) => name in later)) return later
    const before = this.#references.resolve(earlier)
    if (!before) return later
    const kept = Object.fromEntries(names.map((name) => [name, before[name]]))
    return this.#references.merge(kept, later)
  }

  /** Of several possible schemas only one is shown, and members named by a pattern have no name to show. */
  #hasGap(schema: Value, shown: unknown): boolean {
    return (
      isObject(schema.patternProperties) ||
      branchesOf(schema, this.#references)
        .filter((branch) => branch !== shown)
        .some((branch) => isObject(this.#references.peek(branch)?.properties))
    )
  }

  /** The schema of the values when an object is a map from any names to things with members. */
  #valuesOf({ schema }: Shape): unknown {
    const values = this.shape(schema.additionalProperties)
    const inner = values && this.#inner(values)
    const hasMembers =
      inner && (inner.properties.size > 0 || isObject(inner.schema.additionalProperties))
    return hasMembers ? schema.additionalProperties : undefined
  }

  #hasMembers(shape: Shape): boolean {
    return shape.properties.size > 0 || this.#valuesOf(shape) !== undefined
  }

  /** The object whose members are shown below a row: the value itself, or what its lists hold. */
  #inner(value: Shape, example?: unknown): Shape | undefined {
    if (value.type !== 'ARRAY') return value.type === 'OBJECT' ? value : undefined
    const passed = new Set<object>()
    let shape: Shape | undefined = value
    let item = example
    while (shape?.type === 'ARRAY' && !passed.has(shape.identity)) {
      passed.add(shape.identity)
      item = listOf(item)[0]
      shape = this.shape(shape.schema.items, item)
    }
    return shape?.type === 'OBJECT' ? shape : undefined
  }

  *#members(shape: Shape, example: unknown, way: Way): Iterable<Branch> {
    const given = example ?? exampleOf(shape.schema)
    for (const [name, property] of shape.properties) {
      if (this.shape(property)?.schema[hidingOn(way.side)] === true) continue
      yield this.#branch(name, shape.required.has(name), property, member(given, name), way)
    }
    const values = this.#valuesOf(shape)
    if (values === undefined) return
    const [sample] = Object.entries(isObject(given) ? given : {}).flatMap(([name, value]) =>
      shape.properties.has(name) ? [] : [value],
    )
    yield this.#branch('{key}', false, values, sample, way)
  }

  #branch(fieldName: string, required: boolean, schema: unknown, given: unknown, way: Way): Branch {
    const outerBefore = this.#references.outerCount
    const own = exampleOf(this.#references.resolve(schema) ?? {})
    const shape = this.shape(schema, own ?? given) ?? NO_SHAPE
    const { type } = shape
    const { example, defaultValue, enumValues, description, length } = this.#describe(shape)
    const item = type === 'ARRAY' ? this.shape(shape.schema.items) : undefined
    const files = way.side === 'PARTS' ? filesOf(fieldName, shape, item) : undefined
    const said = files ?? example ?? given
    const sample = type === 'ARRAY' ? parsed(said) : said
    const inner = this.#inner(shape, sample)
    const needsItem = required && (way.side === 'PARTS' || way.side === 'PAIRS')
    const text = type === 'ARRAY' ? listText(sample, item, needsItem) : exampleText(sample)
    if (inner) this.#valuesOf(inner)
    const isPartial = this.#references.outerCount > outerBefore
    return {
      onRow: isPartial ? (row) => this.unread.add(row) : undefined,
      field: {
        fieldName: fieldName.trim(),
        type,
        required,
        exampleValue: inner ? '' : text,
        defaultValue,
        enumValues,
        description,
        length,
      },
      hasGap: (item ?? shape).hasGap,
      xml: objectOf(shape.schema.xml),
      itemXml: objectOf(item?.schema.xml),
      below: () => {
        if (!inner || way.open.some((outer) => outer.identity === inner.identity)) return []
        const innerSample = type === 'ARRAY' ? listOf(sample)[0] : sample
        if (item?.type === 'ARRAY') {
          return [this.#branch(LIST_ROW, true, shape.schema.items, innerSample, way)]
        }
        if (this.#hasMembers(inner)) {
          return this.#members(inner, innerSample, { ...way, open: [...way.open, inner] })
        }
        return isObject(innerSample) ? sampleBranches(innerSample) : []
      },
    }
  }
}

/** A schema of its own gives its name to the element that it describes. */
function nameOf(schema: unknown): string | undefined {
  const reference = member(schema, '$ref')
  return typeof reference === 'string' ? reference.split('/').at(-1) : undefined
}

/**
 * A list of values is shown as a JSON list, made of the item's example when it has none itself. A form can't send an
 * empty one, so what it needs has a blank.
 */
function listText(sample: unknown, item: Shape | undefined, needsItem: boolean): string {
  if (Array.isArray(sample)) return exampleText(sample)
  const one =
    item && (exampleOf(item.schema) ?? item.schema.default ?? listOf(allowedIn(item.schema))[0])
  if (one === undefined) return needsItem ? '[""]' : '[]'
  return exampleText([one])
}

/** Some files say of an upload no more than that it is a text called "file". */
function filesOf(name: string, { type, schema }: Shape, item: Shape | undefined): unknown {
  if (item && isFile(item.schema)) return [FILE_EXAMPLE]
  const isCalledFile = type === 'STRING' && name === 'file' && exampleOf(schema) === undefined
  return isCalledFile || isFile(schema) ? FILE_EXAMPLE : undefined
}

/** The first of several possible schemas that says more than "may be null" or "needs these members". */
function firstBranch(schema: Value, references: References): unknown {
  return branchesOf(schema, references).find((branch) => {
    const target = references.resolve(branch)
    return target?.type !== 'null' && Object.keys(target ?? {}).some((name) => name !== 'required')
  })
}

const NONE: readonly unknown[] = []

function branchesOf({ oneOf, anyOf }: Value, references: References): readonly unknown[] {
  return oneOf || anyOf ? [...references.list(oneOf), ...references.list(anyOf)] : NONE
}
