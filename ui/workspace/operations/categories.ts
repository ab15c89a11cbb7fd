import type { Category, CategoryDetail } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import {
  createCategory,
  deleteCategory,
  getCategory,
  moveCategory,
  updateCategory,
  updateCategoryGuide,
  updateCategorySettings,
} from '../../core/api/categories.ts'
import { muted } from '../../core/message.ts'
import { buildCategoryBody, type CategoryForm } from '../../model/categoryForm.ts'
import { categorySubtreeIds } from '../../model/categoryTree.ts'
import { nextCategoryName } from '../../model/newNames.ts'
import { provisionalId, withoutRow, withRow } from '../lists/rows.ts'
import { KINDS } from '../page/kinds.ts'
import { holdTurn, type Page, tell } from '../page/page.ts'
import { keyOf } from '../page/pageState.ts'
import { findBase, followSave, OVERTAKEN } from '../page/save.ts'
import { haveSameContent, isUnsaved } from '../page/unsaved.ts'
import { write, writeFromNavigation } from '../page/write.ts'
import { deleteOpen } from './deleting.ts'
import { categoryDeletionQuestion } from './deletionQuestions.ts'
import { moveItem } from './moving.ts'

/** The new category, whose row stands in the lists from the start; null after a failure. */
export function addCategory(page: Page, parentId: Id | null): Promise<Category | null> {
  const { lists } = page
  return writeFromNavigation(
    page,
    'create-category',
    '카테고리를 생성하지 못했습니다.',
    async () => {
      const { categories: siblings } = lists.read()
      const name = nextCategoryName(siblings)
      const row = {
        id: provisionalId(),
        name,
        parentId,
        sortOrder: siblings.length,
        documentCount: 0,
      }
      lists.change(({ categories }) => ({ categories: [...categories, row] }))
      try {
        const created = await createCategory(page.workspace.id, { name, parentId })
        listCategory(page, created)
        return created
      } finally {
        lists.change(({ categories }) => ({ categories: withoutRow(categories, row.id) }))
      }
    },
  )
}

/** True when the name was stored. An open form takes it, unless its own name was edited. */
export async function renameCategory(page: Page, categoryId: Id, name: string): Promise<boolean> {
  const renamed = await writeFromNavigation(
    page,
    'rename',
    '카테고리 이름을 바꾸지 못했습니다.',
    () => updateCategory(page.workspace.id, categoryId, { name }),
  )
  if (!renamed) return false
  listCategory(page, renamed)
  const turn = holdTurn(page)
  turn.changeOpen('category', (open) => {
    if (open.record.id !== categoryId) return open
    const withName = (form: CategoryForm) => ({ ...form, name: renamed.name })
    const isNameEdited = open.form.name.trim() !== open.saved.name.trim()
    return {
      ...open,
      record: { ...open.record, name: renamed.name },
      saved: withName(open.saved),
      sent: open.sent.map(withName),
      form: isNameEdited ? open.form : withName(open.form),
    }
  })
  turn.set({ isStale: true })
  return true
}

export async function moveCategoryTo(
  page: Page,
  categoryId: Id,
  parentId: Id | null,
  targetIndex: number,
): Promise<void> {
  if (!page.lists.read().categoriesById.has(categoryId)) return
  await moveItem(
    page,
    { kind: 'category', id: categoryId },
    '카테고리를 이동하지 못했습니다.',
    () => moveCategory(page.workspace.id, categoryId, { parentId, targetIndex }),
  )
}

/** Stores the changed parts of a personal category, one after the other. */
export async function saveCategory(page: Page): Promise<void> {
  const { open } = page.read()
  if (open.kind !== 'category') return
  if (!isUnsaved(open)) {
    return tell(page, muted('변경된 내용이 없어 카테고리를 다시 저장하지 않았습니다.'))
  }
  const { form } = open
  const place = [page.workspace.id, open.record.id] as const
  await write(page, 'save', '카테고리 변경사항을 저장하지 못했습니다.', async (turn) => {
    const { record, saved } = await findBase(page, turn, open)
    // These calls name no expected version, so the page itself looks for another's save.
    if (!haveSameContent('category', record, await getCategory(...place, { fresh: true }))) {
      throw new Error(OVERTAKEN)
    }
    const store = async (part: Partial<CategoryForm>, saving: Promise<CategoryDetail>) =>
      listCategory(
        page,
        await followSave(turn, 'category', (saved) => ({ ...saved, ...part }), saving),
      )
    const before = buildCategoryBody(saved)
    const { name, baseUrl, headers, guideContent } = buildCategoryBody(form)
    if (name !== before.name) {
      await store({ name: form.name }, updateCategory(...place, { name }))
    }
    if (JSON.stringify([baseUrl, headers]) !== JSON.stringify([before.baseUrl, before.headers])) {
      const saving = updateCategorySettings(...place, { baseUrl, headers })
      await store({ baseUrl: form.baseUrl, headers: form.headers }, saving)
    }
    if (guideContent !== before.guideContent) {
      const saving = updateCategoryGuide(...place, { guideContent })
      await store({ guideContent: form.guideContent }, saving)
    }
    turn.set({ message: muted(KINDS.category.saved) })
  })
}

/** With all categories and documents under it. */
export async function deleteOpenCategory(page: Page): Promise<void> {
  const { open } = page.read()
  if (open.kind !== 'category') return
  const workspaceId = page.workspace.id
  const { record } = open
  const { categories, documents } = page.lists.read()
  const subtree = new Set<Id | null>(categorySubtreeIds(categories, record.id))
  const known = {
    deletedCategoryIds: [...subtree].filter((id) => id !== null),
    deletedDocumentIds: documents.filter((row) => subtree.has(row.categoryId)).map(({ id }) => id),
  }
  await deleteOpen(page, {
    targetKey: keyOf(open),
    ask: () => categoryDeletionQuestion(workspaceId, record, known),
    call: (confirmed) => deleteCategory(workspaceId, record.id, confirmed),
    failureText: '카테고리를 삭제하지 못했습니다.',
  })
}

export function listCategory(page: Page, category: Category): void {
  const { id, name, parentId, sortOrder, documentCount } = category
  page.lists.change(({ categories }) => ({
    categories: withRow(categories, { id, name, parentId, sortOrder, documentCount }),
  }))
}
