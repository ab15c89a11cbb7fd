import type { Locator, Page } from 'playwright-core'
import { expect } from 'vitest'
import { addCategory } from '../backend/categories/rules.ts'
import { toStored } from '../backend/content/stored.ts'
import { addDocument as addDocumentRow, addVersion } from '../backend/documents/rules.ts'
import { apiDocument, changeFolder } from '../bench/backend/seed.ts'
import type { Category } from '../contract/api/categories.ts'
import { answerByKey } from './support/answerByKey.ts'
import { call } from './support/api.ts'
import {
  action,
  addDocument,
  edit,
  listed,
  open,
  openMenu,
  personalWorkspace,
  tab,
  titleField,
  workArea,
} from './support/docsPage.ts'
import { gate } from './support/gate.ts'
import { test } from './support/test.ts'
import { carry, drop, rowOf } from './support/treeDrag.ts'
import { signIn } from './support/users.ts'
import { waitFor } from './support/waitFor.ts'

/** The rows in their order, each behind one dot for every category that holds it. */
const outline = (page: Page) =>
  page.locator('.docs-tree .app-tree-main').evaluateAll((rows) =>
    rows
      .map((row) => {
        const title = row.querySelector('.app-tree-title')?.textContent
        return `${'.'.repeat(Number(row.dataset.depth))}${title}`
      })
      .join(' '),
  )

const expectOutline = (page: Page, expected: string) =>
  waitFor(async () => expect(await outline(page)).toBe(expected))

test('the mouse moves rows, and a second window follows', async ({
  desktop: { page },
  user,
  openDesktop,
}) => {
  const workspace = await personalWorkspace(page)
  const addCategory = (name: string) =>
    call<Category>(page, 'POST', `/api/workspaces/${workspace.id}/categories`, { name })
  const auth = await addCategory('Auth')
  await addCategory('Billing')
  const { id: categoryId } = await addCategory('Carts')
  for (const title of ['list', 'add']) await addDocument(page, workspace, { title, categoryId })
  await addDocument(page, workspace, { title: 'health' })
  const { page: second } = await openDesktop()
  await signIn(second, user)
  for (const window of [page, second]) {
    await openMenu(window, 'API 문서')
    await expectOutline(window, 'Auth Billing Carts health')
  }
  const footer = page.locator('[data-drop-area="footer"]')

  await drop(page, 'Carts', rowOf(page, 'Auth'), 0.15)
  await expectOutline(page, 'Carts Auth Billing health')
  await drop(page, 'Auth', rowOf(page, 'Billing'), 0.85)
  await expectOutline(page, 'Carts Billing Auth health')
  await drop(page, 'Billing', rowOf(page, 'Auth'))
  await expectOutline(page, 'Carts Auth .Billing health')

  await carry(page, 'Auth', rowOf(page, 'Billing'), 0.5)
  expect(await page.locator('[data-drop]').count()).toBe(0)
  await page.mouse.up()
  await page.locator('[data-dragged]').waitFor({ state: 'detached' })

  await drop(page, 'Billing', footer)
  await expectOutline(page, 'Carts Auth Billing health')
  await drop(page, 'health', rowOf(page, 'Carts'), 0.1)
  await expectOutline(page, 'Carts .list .add .health Auth Billing')
  await drop(page, 'list', rowOf(page, 'add'), 0.8)
  await expectOutline(page, 'Carts .add .list .health Auth Billing')
  await drop(page, 'list', page.getByText('여기에 놓으면 미분류로 이동합니다.'))
  await expectOutline(page, 'Carts .add .health Auth Billing list')

  await listed(second, 'Carts').click()
  await expectOutline(second, 'Carts .add .health Auth Billing list')

  // The whole page goes with what is open in it, and the keys go on at the next row all the same.
  await open(second, 'Auth')
  await call(page, 'DELETE', `/api/workspaces/${workspace.id}/categories/${auth.id}`)
  await answerByKey(second)
  await second.locator('.app-tree-main:focus', { hasText: 'Billing' }).waitFor()
})

test('a document is moved while it is written, and saved where it lies', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const path = `/api/workspaces/${workspace.id}/categories`
  const category = await call<Category>(page, 'POST', path, { name: 'Carts' })
  const { id } = await addDocument(page, workspace, { title: 'health' })
  await edit(page, 'health')
  await titleField(page).fill('status')
  await drop(page, 'health', rowOf(page, 'Carts'))
  await expectOutline(page, 'Carts .health')
  expect(await titleField(page).inputValue()).toBe('status')
  await action(page, '저장').click()
  await expectOutline(page, 'Carts .status')
  expect(await call(page, 'GET', `/api/documents/${id}`)).toMatchObject({
    title: 'status',
    categoryId: category.id,
  })
})

test('a new category is named in its row, and no field takes a dropped row as text', async ({
  desktop: { page },
  user: _,
}) => {
  await openMenu(page, 'API 문서')
  await page.getByRole('button', { name: '새로 만들기' }).click()
  await page.getByRole('menuitem', { name: '최상위 카테고리 추가' }).click()
  const nameInForm = workArea(page).getByLabel('카테고리 이름')
  await nameInForm.waitFor()
  await page.keyboard.type('Orders')
  await page.keyboard.press('Enter')
  await expectOutline(page, 'Orders')
  await waitFor(async () => expect(await nameInForm.inputValue()).toBe('Orders'))
  await page.locator('.app-tree-main:focus').waitFor()

  const guide = workArea(page).locator('[contenteditable="true"]')
  for (const field of [nameInForm, guide]) {
    await carry(page, 'Orders', field, 0.5)
    await page.mouse.up()
    await page.locator('[data-dragged]').waitFor({ state: 'detached' })
  }
  expect(await nameInForm.inputValue()).toBe('Orders')
  expect(await guide.textContent()).toBe('')
})

test('an undo right after coming back to a guide takes back one step of its text', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  await addDocument(page, workspace, {
    title: 'Guide',
    documentType: 'TEXT',
    content: '<p>one</p>',
  })
  await addDocument(page, workspace, { title: 'Pay' })
  await openMenu(page, 'API 문서')
  for (const title of ['Guide', 'Pay']) await open(page, title)
  await action(page, '수정 시작').click()
  await titleField(page).waitFor()
  await tab(page, 'Guide').click()
  await action(page, '수정 시작').click()
  await workArea(page).locator('.guide-block-opener').press('Enter')
  const text = workArea(page).locator('.ProseMirror')
  await text.and(page.locator(':focus')).waitFor()
  await page.keyboard.type(' two')
  for (let letter = 0; letter < 3; letter += 1) await page.keyboard.press('Shift+ArrowLeft')
  await page.keyboard.press('Control+b')
  await tab(page, 'Pay').click()
  await titleField(page).press('End')
  await page.keyboard.type('ment')
  await tab(page, 'Guide').click()
  await text.press('Control+z')
  expect(await text.innerHTML()).toBe('<p>one two</p>')
})

test('a search goes by keyboard to the document of just that title, however many others come later', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  for (let number = 0; number < 60; number += 1) {
    await addDocument(page, workspace, { title: `${number}`, description: 'Create user' })
  }
  await addDocument(page, workspace, { title: 'Create user' })
  await openMenu(page, 'API 문서')
  await listed(page, '0').waitFor()
  await page.getByRole('searchbox').focus()
  await page.keyboard.type('create user')
  const isAnswered = () => page.getByText('검색된 문서 61건').waitFor()
  await isAnswered()
  const row = page.locator('.app-tree-main').filter({ hasText: 'Create user' })
  const isInSight = () =>
    row.evaluate((button) => {
      const { left, top } = button.getBoundingClientRect()
      return button.contains(document.elementFromPoint(left + 4, top + 4))
    })
  await waitFor(async () => expect(await isInSight()).toBe(true))

  // Another search, whose answer comes after the key.
  await page.keyboard.type(' ')
  await page.keyboard.press('Enter')
  await workArea(page).getByRole('heading', { name: 'Create user', exact: true }).first().waitFor()
  await isAnswered()
  await waitFor(async () => expect(await isInSight()).toBe(true))
  expect(await page.evaluate(() => document.activeElement?.textContent)).toBe('GETCreate user')
})

test.for([
  ['opened by keys', ['ArrowDown', 'Enter']],
  ['with the focus', ['ArrowDown', 'ArrowDown']],
] as const)(
  'the hit %s stays where it is when others come above it',
  async ([, keys], { desktop: { page }, user: _ }) => {
    const workspace = await personalWorkspace(page)
    const others = Array.from({ length: 60 }, (_, number) => `${number}`)
    for (const title of [...others, 'Create user', 'Create user group', ...others]) {
      await addDocument(page, workspace, { title, description: 'Create user' })
    }
    await openMenu(page, 'API 문서')
    await listed(page, 'Create user group').waitFor()
    const answer = gate()
    await page.route('**/documents/search*', (route) => answer.opened.then(() => route.fallback()))
    await page.getByRole('searchbox').fill('create user')
    await waitFor(async () => expect(await outline(page)).toBe('Create user Create user group'))
    for (const key of keys) await page.keyboard.press(key)
    const focused = () =>
      page.evaluate(() => {
        const row = document.activeElement
        return [row?.textContent, Math.round(row?.getBoundingClientRect().top ?? 0)]
      })
    const before = await focused()

    answer.open()
    await page.getByText('검색된 문서 122건').waitFor()
    await waitFor(async () => expect(await focused()).toEqual(before))
  },
)

const isWhole = (title: Locator) =>
  title.evaluate(
    ({ scrollWidth, clientWidth, scrollHeight, clientHeight }) =>
      scrollWidth <= clientWidth && scrollHeight <= clientHeight,
  )

const textWidth = (title: Locator) =>
  title.evaluate((element) => {
    const text = document.createRange()
    text.selectNodeContents(element)
    return text.getBoundingClientRect().width
  })

test('titles that begin alike are read whole, also while one is dragged', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const [title = '', ...others] = ['a shipment', 'a return', 'a pickup'].map(
    (end) => `Purchase a shipping label for ${end}`,
  )
  for (const one of [title, ...others]) await addDocument(page, workspace, { title: one })
  await openMenu(page, 'API 문서')
  for (const one of [title, ...others]) expect(await isWhole(listed(page, one))).toBe(true)
  const width = await textWidth(listed(page, title))
  await open(page, title)
  expect(await textWidth(listed(page, title)), 'a press breaks no title anew').toBe(width)
  await carry(page, title, rowOf(page, others[1] ?? ''), 0.8)
  expect(await isWhole(page.locator('.docs-drag-image').getByText(title))).toBe(true)
  await page.mouse.up()
  await waitFor(async () => expect(await outline(page)).toBe([...others, title].join(' ')))
})

test('a tree of more than 300 documents gives each a line, and the pressed category stays in its place', async ({
  backend,
  desktop: { page },
  user: _,
}) => {
  const { id } = await personalWorkspace(page)
  await changeFolder(backend.dataFolder, (change) => {
    for (const name of ['Labels', 'Returns']) {
      const category = { name, baseUrl: '', headers: [], guideContent: '' }
      const categoryId = addCategory(change, id, null, category)
      for (let number = 1; number <= 151; number += 1) {
        const title = `${name} of shipments, number ${number}`
        const stored = toStored({ ...apiDocument(''), title })
        addVersion(change, addDocumentRow(change, id, categoryId, stored), stored, null)
      }
    }
  })
  await openMenu(page, 'API 문서')
  await listed(page, 'Labels').click()
  const lastLabel = page.getByText(/^Labels .* 151$/)
  await lastLabel.scrollIntoViewIfNeeded()
  expect(await isWhole(lastLabel)).toBe(true)

  const pressed = listed(page, 'Returns')
  await pressed.scrollIntoViewIfNeeded()
  const placeOf = async () => Math.round((await pressed.boundingBox())?.y ?? 0)
  const place = await placeOf()
  const toggle = rowOf(page, 'Returns').locator('.app-tree-toggle')
  for (const isWholeThen of [false, true]) {
    await toggle.click()
    await waitFor(async () => expect(await isWhole(lastLabel)).toBe(isWholeThen))
    expect(await placeOf()).toBe(place)
  }

  await toggle.click()
  await page.keyboard.press('End')
  const lastReturn = page.locator('.app-tree-main:focus', { hasText: 'number 151' })
  const { y = 0, height = 0 } = (await lastReturn.boundingBox()) ?? {}
  const footer = await page.getByRole('button', { name: '새로 만들기' }).boundingBox()
  expect(y + height).toBeLessThan(footer?.y ?? 0)
})

test('a title has its row to itself, also under the pointer and beside a mark', async ({
  desktop: { page },
  user: _,
}) => {
  const workspace = await personalWorkspace(page)
  const titles = ['Published', 'Changed'].map((word) => `${word}, with a title of many words`)
  const [published] = await Promise.all(
    titles.map((title) => addDocument(page, workspace, { title })),
  )
  await call(page, 'POST', `/api/workspaces/${workspace.id}/shared-documents/publish-latest`, {
    sourceDocumentIds: [published?.id],
  })
  await openMenu(page, 'API 문서')
  const extents = () =>
    Promise.all(
      titles.map((title) =>
        listed(page, title).evaluate((element) => {
          const { left, right } = element.getBoundingClientRect()
          const row = element.closest('.app-tree-row')?.getBoundingClientRect()
          return { left, isWhole: (row?.right ?? 0) - right <= 8 }
        }),
      ),
    )
  const [first, second] = await extents()
  expect(second).toEqual({ left: first?.left, isWhole: true })
  await listed(page, titles[1] ?? '').hover()
  await page.getByTitle('잡아서 이동').waitFor()
  expect(await extents()).toEqual([first, second])
})
