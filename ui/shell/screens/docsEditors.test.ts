/*
 * Checks the pure functions that open, change and drop documents pages, mainly when a page must
 * restore its target and when unsaved changes protect it. Each call returns the record for the
 * next one, and fixed times passed as the last argument reappear as restoreKey, which shows
 * whether a restore took place.
 */
import { describe, expect, it } from 'vitest'
import {
  activeInstance,
  addInstance,
  changeInstance,
  NO_DOCS_EDITORS,
  pruneInstances,
  removeInstances,
  showItem,
} from './docsEditors.ts'

const restore = { documentId: 7, sidebarMode: 'documents' } as const

describe('the documents pages', () => {
  it('opens an item in the page that is bound to it, else in a new one', () => {
    const first = showItem(NO_DOCS_EDITORS, 'docs:document:7', 'documents', restore, 1)
    const second = showItem(first.editors, 'docs:document:8', 'documents', null, 2)
    const again = showItem(second.editors, 'docs:document:7', 'documents', restore, 3)

    expect([first.isNew, second.isNew, again.isNew]).toEqual([true, true, false])
    expect(again.editors.instances).toHaveLength(2)
    // The page has no edits, so it is restored again: its key goes from 1 to 3.
    expect(activeInstance(again.editors)).toMatchObject({ id: 'docs-editor:1', restoreKey: 3 })

    const edited = changeInstance(second.editors, 'docs-editor:1', { isDirty: true })
    const back = showItem(edited, 'docs:document:7', 'documents', restore, 3)
    // With edits, the same list and no version asked for, the page is left alone and keeps key 1.
    expect(activeInstance(back.editors)).toMatchObject({ id: 'docs-editor:1', restoreKey: 1 })
  })

  it('restores again where the page would otherwise show nothing or the wrong version', () => {
    const open = showItem(NO_DOCS_EDITORS, 'item', 'documents', restore, 1).editors
    const otherList = showItem(open, 'item', 'drafts', restore, 2).editors
    // Starts from `open` as well, not from `otherList`, so each case changes one thing only.
    const version = showItem(open, 'item', 'documents', { ...restore, documentVersionId: 4 }, 3)

    expect(activeInstance(otherList)).toMatchObject({ sidebarMode: 'drafts', restoreKey: 2 })
    expect(activeInstance(version.editors)).toMatchObject({ restoreKey: 3 })
  })

  it('comes back to unsaved changes without opening their version anew', () => {
    const version = { ...restore, documentVersionId: 4 }
    let editors = showItem(NO_DOCS_EDITORS, 'item', 'documents', version, 1).editors
    editors = changeInstance(editors, 'docs-editor:1', { isDirty: true })
    editors = showItem(editors, 'item', 'documents', version, 2).editors
    // Version 4 is the one being edited, so the key stays 1.
    expect(activeInstance(editors)).toMatchObject({ restoreKey: 1 })
    editors = showItem(
      editors,
      'item',
      'documents',
      { ...version, documentVersionId: 5 },
      3,
    ).editors
    // Version 5 is not the one being edited, so the page restores in spite of its edits.
    expect(activeInstance(editors)).toMatchObject({ restoreKey: 3 })
  })

  it('never drops unsaved changes when the recent work forgets a page', () => {
    let editors = showItem(NO_DOCS_EDITORS, 'dirty', 'documents', null).editors
    editors = changeInstance(editors, 'docs-editor:1', { isDirty: true })
    editors = showItem(editors, 'clean', 'documents', null).editors
    // Takes over as the active page, which leaves 'clean' hidden and free to be dropped.
    editors = addInstance(editors)

    const left = pruneInstances(editors, [])
    // 'dirty' stays for its edits, and the page with null because it is active and has no item.
    expect(left.instances.map(({ recentWorkItemId }) => recentWorkItemId)).toEqual(['dirty', null])
  })

  it('gives no new page the identity of a removed one', () => {
    const removed = removeInstances(addInstance(NO_DOCS_EDITORS), () => true)
    expect(removed.activeId).toBeNull()
    // Removing leaves lastNumber at 1, so the next page gets number 2.
    expect(addInstance(removed).activeId).toBe('docs-editor:2')
  })
})
