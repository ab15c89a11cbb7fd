import { getSchema } from '@tiptap/core'
import { expect, it } from 'vitest'
import { createGuideEditorExtensions } from './extensions.ts'
import { readPastedText } from './pastedText.ts'

const caret = getSchema(createGuideEditorExtensions(false)).topNodeType.createAndFill()?.resolve(1)

it.each([
  ['code', 'curl --request POST \\\n  --url a\n\n  --data b'],
  ['code', '\n{\n  "a": 1\n}\n'],
  ['code', 'paths:\n  /a/{id}:\n    get:\n      summary: A'],
  ['code', '<a>\n  <b/>\n</a>'],
  ['text', 'Agenda:\n  Budget'],
  ['text', '일정:\n  시간: 10시'],
  ['text', 'Tasks (\n  - A\n  2. B)'],
  ['text', '{ a }\nb: c\n<d>'],
])('reads as %s: %j', (kind, text) => {
  const blocks = caret ? readPastedText(text, caret).content.content : []
  const lines = blocks.map((block) => block.textContent)
  expect(blocks[0]?.type.name).toBe(kind === 'code' ? 'codeBlock' : 'paragraph')
  expect(lines).toEqual(kind === 'code' ? [text.trim()] : text.split('\n'))
})
