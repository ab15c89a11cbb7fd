import type { Id } from './common.ts'

// In the order of every list that offers them.

export const HTTP_METHODS = ['GET', 'POST', 'PUT', 'PATCH', 'DELETE'] as const
export type HttpMethod = (typeof HTTP_METHODS)[number]

export const PARAMETER_TYPES = ['STRING', 'NUMBER', 'BOOLEAN'] as const
export type ParameterType = (typeof PARAMETER_TYPES)[number]

export const FIELD_TYPES = [...PARAMETER_TYPES, 'OBJECT', 'ARRAY', 'ISO8601'] as const
export type FieldType = (typeof FIELD_TYPES)[number]

export const BODY_FORMATS = ['NONE', 'JSON', 'XML'] as const
export type BodyFormat = (typeof BODY_FORMATS)[number]

/** A path or query parameter as the client sends it. */
export interface ParameterRowBody {
  readonly keyName: string
  /** A `ParameterType`; imported files may name others, which count as `STRING`. */
  readonly dataType: string
  readonly required: boolean
  readonly exampleValue: string
  readonly defaultValue: string
  /** One text: "A, B, C". */
  readonly enumValues: string
  readonly description: string
  readonly sortOrder: number
}

export interface HeaderRowBody {
  readonly keyName: string
  readonly valueExample: string
  readonly description: string
  readonly sortOrder: number
}

/** A flat list of these is a tree: children follow their parent one deeper. */
export interface BodyFieldRowBody {
  readonly fieldName: string
  readonly type: FieldType
  readonly required: boolean
  readonly exampleValue: string
  readonly defaultValue: string
  readonly enumValues: string
  readonly description: string
  /** As written: "20" or "2~20". */
  readonly length: string
  readonly depth: number
  readonly sortOrder: number
}

/** The example of a form field that takes a file: the request is then sent with one. */
export const FILE_EXAMPLE = '@file'

export interface ErrorResponseBody<Row = BodyFieldRowBody> {
  readonly statusCode: number | null
  readonly title: string
  readonly description: string
  readonly sortOrder: number
  /** Filled only for a JSON response format. */
  readonly fields: readonly Row[]
  /** XML text; filled only for an XML response format. */
  readonly bodyRaw: string
}

export interface ParameterRow extends ParameterRowBody {
  readonly id: Id
  readonly location: 'PATH' | 'QUERY'
}

export interface HeaderRow extends HeaderRowBody {
  readonly id: Id
}

export interface BodyFieldRow extends BodyFieldRowBody {
  readonly id: Id
  readonly section: 'REQUEST' | 'RESPONSE'
}

export interface ErrorResponse extends ErrorResponseBody<BodyFieldRow> {
  readonly id: Id
}
