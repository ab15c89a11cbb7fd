import { expect, test } from 'vitest'
import { aConnection, SHOP } from '../testing.ts'
import {
  branchNameOf,
  type ConnectForm,
  categoryNameOf,
  changeForm,
  choiceOf,
  EMPTY_FORM,
  formOf,
  listCategoryOptions,
  toConnectRequest,
} from './form.ts'

const form = (changes: Partial<ConnectForm> = {}) => ({
  ...EMPTY_FORM,
  repository: SHOP,
  ...changes,
})
const category = (id: number, name: string, parentId: number | null) => ({
  id,
  name,
  parentId,
  sortOrder: 0,
  documentCount: 0,
})

test.each([
  [{ preferredBranch: 'next' }, 'master main next', 'next'],
  [{ preferredBranch: 'gone' }, 'a master main', 'main'],
  [{}, 'a master', 'master'],
  [{}, 'b a', 'b'],
  [{ branchName: '' }, 'main', ''],
])('%j among "%s" gives the branch "%s"', (changes, names, expected) => {
  const branches = names.split(' ').map((name) => ({ name, commitSha: '' }))
  expect(branchNameOf(form(changes), branches)).toBe(expected)
})

test('the category name follows the branch until somebody types', () => {
  expect(categoryNameOf(form(), 'main')).toBe('shop · main')
  const local = form({ repository: { ...SHOP, repositoryPath: 'acme/shop.git' } })
  expect(categoryNameOf(local, 'main')).toBe('shop · main')
  expect(categoryNameOf(form(), 'x'.repeat(200))).toHaveLength(120)
  expect(categoryNameOf(form({ categoryName: '' }), 'main')).toBe('')
})

test.each<[Partial<ConnectForm>, boolean]>([
  [{ openapiPath: 'a' }, false],
  [{ branchName: 'a' }, false],
  [{ source: 'AI_CODE' }, false],
  [{ sourcePath: 'a' }, true],
  [{ categoryName: 'a' }, true],
])('after %j a failure of the file path stays: %s', (edit, stays) => {
  const failure = { title: '', detail: '', hint: '', field: 'openapiPath' } as const
  expect(changeForm(form({ failure }), edit).failure !== null).toBe(stays)
})

test('a request holds only what its source and target need, and only a free category', () => {
  const [free, taken] = listCategoryOptions(
    [category(9, '나', 8), category(8, '가', null)],
    [aConnection('DONE')],
  )
  expect(taken?.path).toBe('가 / 나')
  expect(toConnectRequest(form(), ' main', free)).toMatchObject({ openapiPath: 'openapi.yaml' })
  expect(toConnectRequest(form({ openapiPath: ' ' }), 'main', free)).toBeNull()

  const lost = aConnection('DONE', { documentSource: 'AI_CODE', aiProvider: 'claude' })
  const again = formOf(choiceOf(SHOP), { ...lost, automated: false }, null)
  expect(toConnectRequest(again, 'main', taken)).toBeNull()
  expect(toConnectRequest(again, ' main ', free)).toEqual({
    authorizationId: 3,
    branchName: 'main',
    documentSource: 'AI_CODE',
    sourcePath: 'src',
    aiProvider: 'claude',
    targetCategoryId: 8,
  })
})

test('a branch that is set up again may keep its category, which no other branch may take', () => {
  const stopped = aConnection('DONE', { automated: false })
  const isTaken = (own?: typeof stopped) =>
    listCategoryOptions([category(9, '나', null)], [stopped], own)[0]?.connected
  expect([isTaken(stopped), isTaken()]).toEqual([false, true])
})

test('a branch whose sync failed begins with its own settings until somebody changes them', () => {
  const settings = { openapiPath: 'docs/api.json', categoryMode: 'existing', categoryId: 9 }
  const failed = aConnection('FAILED', { openapiPath: settings.openapiPath })
  expect(formOf(choiceOf(SHOP), failed, 'claude')).toMatchObject({
    ...settings,
    aiProvider: 'claude',
  })
  expect(formOf({ openapiPath: 'api.json' }, failed, null)).toMatchObject({
    ...settings,
    openapiPath: 'api.json',
  })
  expect(formOf({}, aConnection('DONE'), null)).toEqual(EMPTY_FORM)
  // What was typed for the branch of another repository says nothing of this one.
  const edits = changeForm({ categoryMode: 'new', categoryName: 'A' }, choiceOf(SHOP))
  expect(formOf(edits, failed, null)).toMatchObject(settings)
})
