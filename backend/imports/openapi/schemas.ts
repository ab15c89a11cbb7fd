import type { BodyFieldRowBody, FieldType } from '../../../contract/api/rows.ts'
import {
  addSample,
  collectFields,
  EMPTY_FIELD,
  exampleText,
  type Field,
  type FieldList,
  fieldsOfSample,
  rootMembers,
} from '../fields.ts'
import { enumText, isObject, listOf, member, textOf, type Value } from '../values.ts'
import type { References } from './references.ts'

/** A schema with everything it refers to merged into one. */
interface Shape {
  readonly schema: Value
  readonly properties: ReadonlyMap<string, unknown>
  readonly required: ReadonlySet<string>
  /** Stands for the schema wherever it is referred to, so that a circle can be seen. */
  readonly identity: object
}

export class Schemas {
  readonly #references: References
  readonly #shapes = new Map<object, Shape>()
  readonly #fields = new Map<object, readonly BodyFieldRowBody[]>()

  constructor(references: References) {
    this.#references = references
  }

  /** The rows of a JSON body. Examples fill in what the schema doesn't show. */
  fields(schema: unknown, example: unknown): readonly BodyFieldRowBody[] {
    const { target, beside } = this.#references.follow(schema)
    if (!target || example !== undefined || Object.keys(beside).length > 0) {
      return this.#collect(schema, example)
    }
    // Most operations of a file answer with the same errors.
    const known = this.#fields.get(target)
    if (known) return known
    const outerBefore = this.#references.outerCount
    const fields = this.#collect(target, example)
    // References that lead out of the file are told of wherever they occur.
    if (this.#references.outerCount === outerBefore) this.#fields.set(target, fields)
    return fields
  }

  #collect(schema: unknown, example: unknown): readonly BodyFieldRowBody[] {
    const shape = this.shape(schema)
    if (!shape) return fieldsOfSample(example)
    const type = typeOf(shape)
    if (type === 'OBJECT' && shape.properties.size > 0) {
      return collectFields((fields) => this.#addProperties(fields, shape, example, 0, [shape]))
    }
    if (type === 'OBJECT' || (type === 'STRING' && shape.schema.type === undefined)) {
      return fieldsOfSample(example ?? exampleOf(shape.schema))
    }
    const name = type === 'ARRAY' ? 'items' : 'value'
    return collectFields((fields) => this.#add(fields, name, true, schema, example, 0, []))
  }

  shape(value: unknown): Shape | undefined {
    const { target, beside } = this.#references.follow(value)
    if (!target) return undefined
    const shape = this.#shapes.get(target) ?? this.#merge(target)
    return Object.keys(beside).length > 0
      ? { ...shape, schema: { ...shape.schema, ...beside } }
      : shape
  }

  /** What a parameter, header or field shows beside its name. */
  describe(schema: unknown): Pick<
    Field,
    'defaultValue' | 'enumValues' | 'description' | 'length'
  > & {
    readonly type: FieldType
    readonly example: unknown
  } {
    const shape = this.shape(schema)
    const own = shape?.schema ?? {}
    const items = this.shape(own.items)?.schema ?? {}
    return {
      type: shape ? typeOf(shape) : 'STRING',
      example: exampleOf(own),
      defaultValue: textOf(own.default),
      enumValues: enumText(own.enum ?? own.const ?? items.enum),
      description: textOf(own.description),
      length: lengthOf(own),
    }
  }

  #merge(schema: Value): Shape {
    const parts = listOf(schema.allOf)
    const branch = firstBranch(schema, this.#references)
    const all = branch === undefined ? parts : [...parts, branch]
    // Whoever refers to a schema that is still being merged gets what it says itself.
    const own: Shape = {
      schema,
      properties: new Map(Object.entries(isObject(schema.properties) ? schema.properties : {})),
      required: new Set(listOf(schema.required).map(String)),
      identity: schema,
    }
    this.#shapes.set(schema, own)
    if (all.length === 0) return own
    const merged = all.flatMap((part) => this.shape(part) ?? [])
    const [only] = merged
    const shape: Shape = {
      schema: Object.assign({}, ...merged.map((part) => part.schema), schema),
      properties: new Map([...merged, own].flatMap((part) => [...part.properties])),
      required: new Set([...merged, own].flatMap((part) => [...part.required])),
      // A wrapper that only adds a description is the same schema.
      identity: merged.length === 1 && only && own.properties.size === 0 ? only.identity : schema,
    }
    this.#shapes.set(schema, shape)
    return shape
  }

  #addProperties(
    fields: FieldList,
    shape: Shape,
    example: unknown,
    depth: number,
    open: readonly Shape[],
  ) {
    const given = example ?? exampleOf(shape.schema)
    for (const [name, property] of shape.properties) {
      if (fields.full) return
      this.#add(fields, name, shape.required.has(name), property, member(given, name), depth, open)
    }
  }

  #add(
    fields: FieldList,
    fieldName: string,
    required: boolean,
    schema: unknown,
    given: unknown,
    depth: number,
    open: readonly Shape[],
  ) {
    const { type, example, ...described } = this.describe(schema)
    const shape = this.shape(schema)
    const sample = example ?? given
    const item = type === 'ARRAY' ? this.shape(shape?.schema.items) : undefined
    const inner = type === 'OBJECT' ? shape : item && typeOf(item) === 'OBJECT' ? item : undefined
    fields.add({
      ...EMPTY_FIELD,
      ...described,
      fieldName,
      type,
      required,
      exampleValue: inner ? '' : type === 'ARRAY' ? listText(sample, item) : exampleText(sample),
      depth,
    })
    if (!inner || depth >= fields.deepest) return
    if (open.some((outer) => outer.identity === inner.identity)) return
    const innerSample = type === 'ARRAY' ? listOf(sample)[0] : sample
    if (inner.properties.size > 0) {
      this.#addProperties(fields, inner, innerSample, depth + 1, [...open, inner])
    } else if (isObject(innerSample)) {
      addSample(fields, rootMembers(innerSample), depth + 1)
    }
  }
}

/** A list of values is shown as a JSON list, made of the item's example when it has none itself. */
function listText(sample: unknown, item: Shape | undefined): string {
  if (Array.isArray(sample)) return exampleText(sample)
  const one = item && (exampleOf(item.schema) ?? item.schema.default ?? listOf(item.schema.enum)[0])
  return one === undefined ? '[]' : JSON.stringify([one])
}

export function exampleOf(schema: Value): unknown {
  return schema.example ?? listOf(schema.examples)[0]
}

function typeOf({ schema, properties }: Shape): FieldType {
  const type = [schema.type].flat().find((name) => name !== 'null')
  if (type === 'array' || (type === undefined && isObject(schema.items))) return 'ARRAY'
  if (type === 'object' || properties.size > 0 || isObject(schema.additionalProperties)) {
    return 'OBJECT'
  }
  if (type === 'integer' || type === 'number') return 'NUMBER'
  if (type === 'boolean') return 'BOOLEAN'
  return schema.format === 'date' || schema.format === 'date-time' ? 'ISO8601' : 'STRING'
}

function lengthOf(schema: Value): string {
  const { minLength, maxLength } = schema
  if (typeof maxLength !== 'number') return ''
  return typeof minLength === 'number' ? `${minLength}~${maxLength}` : String(maxLength)
}

/** The first of several possible schemas that says more than "may be null" or "needs these members". */
function firstBranch(schema: Value, references: References): unknown {
  return [...listOf(schema.oneOf), ...listOf(schema.anyOf)].find((branch) => {
    const target = references.resolve(branch)
    return target?.type !== 'null' && Object.keys(target ?? {}).some((name) => name !== 'required')
  })
}
