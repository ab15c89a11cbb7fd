/*
 * Builds the JSON Schemas for the two kinds of answer, import and chat, one of which the runner
 * writes to a file for each task. They are put together from small shared pieces by two helpers,
 * which are hoisted and so may be used above their place.
 */
import { HTTP_METHODS } from '../../../contract/api/rows.ts'
import { APP_MENU_IDS } from '../../../contract/menus.ts'

export const PROPOSAL_TYPES = ['CREATE_CATEGORY', 'UPDATE_DOCUMENT'] as const

const text = { type: 'string' }
const textOrNull = { type: ['string', 'null'] }
const idOrNull = { type: ['integer', 'null'] }

export const importSchema = record({ summary: text, openApiJson: text, warnings: listOf(text) })

/**
 * A field that doesn't suit the action's `type` can be null, but not left out.
 */
const chatActionSchema = record({
  type: { ...text, enum: PROPOSAL_TYPES },
  reason: text,
  documentId: idOrNull,
  categoryName: textOrNull,
  parentCategoryId: idOrNull,
  title: textOrNull,
  description: textOrNull,
  method: { ...textOrNull, enum: [...HTTP_METHODS, null] },
  endpoint: textOrNull,
  changeCategory: { type: 'boolean' },
  categoryId: idOrNull,
})

const chatShortcutSchema = record({
  target: { ...text, enum: APP_MENU_IDS },
  label: text,
  description: text,
  documentId: idOrNull,
  versionId: idOrNull,
})

export const chatSchema = record({
  message: text,
  actions: listOf(chatActionSchema),
  shortcuts: listOf(chatShortcutSchema),
  warnings: listOf(text),
})

/**
 * Requires all properties and forbids others, so an optional value must be declared nullable.
 */
function record(properties: Readonly<Record<string, object>>) {
  return {
    type: 'object',
    additionalProperties: false,
    properties,
    required: Object.keys(properties),
  }
}

function listOf(items: object) {
  return { type: 'array', items }
}
