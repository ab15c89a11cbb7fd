import { expect, test } from 'vitest'
import { contextMenuTemplate } from './contextMenu.ts'

const ALL = { canCut: true, canCopy: true, canPaste: true, canSelectAll: true }

test.each([
  ['a field with marked text', true, 'abc', ALL, ['잘라내기', '복사', '붙여넣기', '모두 선택']],
  ['an empty field, nothing copied', true, '', { ...ALL, canPaste: false }, ['모두 선택']],
  ['marked text of a page', false, 'abc', ALL, ['복사', '모두 선택']],
  ['a page', false, ' ', ALL, []],
])('a right click into %s', (_place, isEditable, selectionText, flags, labels) => {
  const editFlags = {
    ...flags,
    canUndo: false,
    canRedo: false,
    canDelete: false,
    canEditRichly: false,
  }
  const items = contextMenuTemplate({ isEditable, selectionText, editFlags })
  expect(items.map(({ label }) => label)).toEqual(labels)
})
