import type { ZodType, z } from 'zod'
import type { BodyOf, CallName, QueryOf } from '../../contract/calls.ts'

/** One for each member of a query. A value that is repeated arrives as a list. */
export type QuerySchemas = Readonly<Record<string, ZodType>>

export type NoQuery = Readonly<Record<never, never>>

export type QueryValues<Schemas extends QuerySchemas> = {
  readonly [Member in keyof Schemas]: z.output<Schemas[Member]>
}

/** What a route has to read: exactly the body and the query that its row in the contract names. */
export type Reading<
  Name extends CallName,
  Body,
  Input,
  Schemas extends QuerySchemas,
> = (BodyOf<Name> extends undefined
  ? { readonly body?: undefined }
  : { readonly body: ZodType<Body, Input> & ReadsAll<BodyOf<Name>, Input> }) &
  (QueryOf<Name> extends undefined
    ? { readonly query?: undefined }
    : { readonly query: Schemas & ReadsEach<QueryOf<Name>, Schemas> })

/** For a route whose row names neither. */
export type WithoutInput<Name extends CallName, Handling> = [BodyOf<Name>, QueryOf<Name>] extends [
  undefined,
  undefined,
]
  ? Handling
  : never

/** Values that fit are not enough: an optional member that has another name here would go unread. */
type ReadsAll<Sent, Input> = [MembersOf<Sent>, MembersOf<Input>] extends [
  MembersOf<Input>,
  MembersOf<Sent>,
]
  ? Sent extends Frozen<Input>
    ? unknown
    : { readonly 'takes other values than are sent': Sent }
  : {
      readonly 'reads other members than are sent':
        | Exclude<MembersOf<Sent>, MembersOf<Input>>
        | Exclude<MembersOf<Input>, MembersOf<Sent>>
    }

type ReadsEach<Sent, Schemas extends QuerySchemas> = {
  readonly [Member in keyof Sent | keyof Schemas]: Member extends keyof Sent & keyof Schemas
    ? TextOf<Sent[Member]> extends z.input<Schemas[Member]>
      ? unknown
      : ZodType<unknown, TextOf<Sent[Member]>>
    : Member extends keyof Sent
      ? ZodType
      : 'is no member of the query in the contract'
}

/** As a value arrives in a query. */
type TextOf<Value> = Value extends readonly (infer Item extends string)[]
  ? Item | Item[]
  : Value extends number
    ? string
    : Value extends boolean
      ? `${Value}`
      : Exclude<Value, null>

/** "document", "document.title", "document.headers.keyName" … */
type MembersOf<Value> = Value extends readonly (infer Item)[]
  ? MembersOf<Item>
  : Value extends object
    ? {
        [Name in keyof Value & string]: Name | `${Name}.${MembersOf<Value[Name]>}`
      }[keyof Value & string]
    : never

type Frozen<Value> = Value extends readonly (infer Item)[]
  ? readonly Frozen<Item>[]
  : Value extends object
    ? { readonly [Name in keyof Value]: Frozen<Value[Name]> }
    : Value
