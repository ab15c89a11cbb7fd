/*
 * Runs the management actions of a workspace as members with different roles and grants, and
 * compares what the page lets them do with a table. The steps share one page, one document with
 * two versions and one category, and run in the order they are written, so a later step may need
 * what an earlier one left behind. A step that is not offered returns false without failing. The
 * last test covers actions that are offered but refused by the backend.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category } from '../../contract/api/categories.ts'
import { call } from '../support/api.ts'
import {
  action,
  addDocument,
  beginNewDocument,
  enterNewTeam,
  join,
  listed,
  open,
  openMenu,
  question,
  told,
} from '../support/docsPage.ts'
import { test } from '../support/test.ts'
import { drop, rowOf } from '../support/treeDrag.ts'
import { signUp } from '../support/users.ts'

const button = (page: Page, name: string | RegExp) => page.getByRole('button', { name })
const dialogButton = (page: Page, name: string | RegExp) =>
  page.getByRole('dialog').getByRole('button', { name })
/**
 * The count comes first because isEnabled waits for a missing element and would end in a timeout.
 * Neither call waits for a button that is still to appear, so the page must have settled before
 * this is asked.
 */
const isUsable = async (page: Page, name: string | RegExp) =>
  (await button(page, name).count()) > 0 && (await button(page, name).isEnabled())

/**
 * Waits until the new draft is open, then goes back to the document list, where the next step
 * starts.
 */
async function chooseGuide(page: Page): Promise<void> {
  await dialogButton(page, '일반 문서').click()
  await action(page, '수정본 저장').waitFor()
  await openMenu(page, 'API 문서')
}

/**
 * Leaves the version dialog open on v1; the caller has to close it or finish an action that does.
 */
async function openFirstVersion(page: Page): Promise<void> {
  await open(page, 'Second')
  await action(page, '버전 보기').click()
  await dialogButton(page, /^v1/).click()
  // The buttons wait for the comparison, which comes after the list.
  await page.getByRole('dialog').getByText('첫 저장 버전').first().waitFor()
}

/**
 * Opens the menu when it returns true, so the caller can pick an item at once.
 */
async function openCategoryMenu(page: Page): Promise<boolean> {
  await open(page, 'Shop')
  const isThere = await isUsable(page, 'Shop 폴더 작업')
  if (isThere) await button(page, 'Shop 폴더 작업').click()
  return isThere
}

/** Each does its work where the page offers it, and tells whether it did. */
const STEPS = {
  async create(page: Page) {
    if (!(await isUsable(page, '새로 만들기'))) return false
    await beginNewDocument(page)
    await chooseGuide(page)
    return true
  },
  async createInCategory(page: Page) {
    if (!(await openCategoryMenu(page))) return false
    await page.getByRole('menuitem', { name: '문서 추가' }).click()
    await chooseGuide(page)
    return true
  },
  async publish(page: Page) {
    await openFirstVersion(page)
    const isOffered = await isUsable(page, '배포 버전 지정')
    if (isOffered) {
      // The first button asks for confirmation, the second confirms.
      for (const name of ['배포 버전 지정', '이 버전으로 배포'])
        await dialogButton(page, name).click()
      // The new label on v1 shows that the change has arrived, so the dialog is not closed too
      // early.
      await dialogButton(page, /^v1 배포 버전/).waitFor()
    }
    await dialogButton(page, '닫기').last().click()
    return isOffered
  },
  async batchPublish(page: Page) {
    if (!(await isUsable(page, /일괄 배포/))) return false
    await button(page, /일괄 배포/).click()
    await question(page).getByRole('button').last().click()
    // Both labels are waited out, since waiting for the first alone would end as soon as the
    // button switched to its progress text.
    await button(page, /일괄 배포|최신본 배포 중/).waitFor({ state: 'detached' })
    return true
  },
  async restore(page: Page) {
    await openFirstVersion(page)
    if (!(await isUsable(page, '선택 버전 복원'))) {
      await dialogButton(page, '닫기').last().click()
      return false
    }
    // Restoring v1 also brings back its title, so the document is called First again afterwards.
    for (const name of ['선택 버전 복원', '이 버전으로 복원'])
      await dialogButton(page, name).click()
    await told(page, 'v1 버전으로 복원했습니다.')
    return true
  },
  async move(page: Page) {
    // Without a draggable row there is nothing to drop, and the step ends before it looks for
    // First.
    if ((await page.locator('.docs-tree [draggable="true"]').count()) === 0) return false
    // This name exists again only after restore has run; until then the document is listed as
    // Second.
    await drop(page, 'First', rowOf(page, 'Shop'))
    // Depth 1 means the row now sits below a folder rather than at the top level.
    await rowOf(page, 'First').locator('[data-depth="1"]').waitFor()
    return true
  },
  async import(page: Page) {
    if (!(await isUsable(page, 'OpenAPI 가져오기'))) return false
    await button(page, 'OpenAPI 가져오기').click()
    // The path is relative to the working directory, so the tests have to be started from the
    // project root.
    await page.locator('[role=dialog] input[type=file]').setInputFiles('e2e/fixtures/petstore.yaml')
    // The number belongs to the fixture: a change in the operations of petstore.yaml can change
    // this label.
    await dialogButton(page, /20건 반영/).click()
    await told(page, 'OpenAPI 가져오기를 완료했습니다.')
    return true
  },
}

// The offered names must be in the order of STEPS, because the collected list is compared as an
// array. The administrator's row takes its names from STEPS and so grows with it.
test.for([
  { role: 'VIEWER', grant: null, offered: [] },
  { role: 'VIEWER', grant: 'DOCUMENT', offered: ['publish'] },
  { role: 'VIEWER', grant: 'CATEGORY', offered: ['createInCategory'] },
  { role: 'WORKER', grant: null, offered: ['create', 'createInCategory'] },
  { role: 'EDITOR', grant: null, offered: ['create', 'createInCategory'] },
  { role: 'ADMIN', grant: null, offered: Object.keys(STEPS) },
] as const)(
  'a $role with the grant $grant creates, publishes, restores, moves and imports as far as offered',
  async (member, { backend, desktop: { page: admin }, secondDesktop: { page }, user: _ }) => {
    const team = await enterNewTeam(admin)
    const path = `/api/workspaces/${team.id}`
    // The document becomes v1 as First; the draft merged below makes v2 as Second. Publishing and
    // restoring v1 need that older version.
    const document = await addDocument(admin, team, { title: 'First' })
    const draft = await call<{ id: number }>(
      admin,
      'POST',
      `/api/documents/${document.id}/drafts/start`,
    )
    await call(admin, 'PUT', `/api/drafts/${draft.id}`, { ...document, title: 'Second' })
    await call(admin, 'POST', `/api/drafts/${draft.id}/request-review`, { comment: 'again' })
    await call(admin, 'POST', `/api/drafts/${draft.id}/merge`)
    const category = await call<Category>(admin, 'POST', `${path}/categories`, { name: 'Shop' })
    const { username: email } = await signUp(backend, page)
    const memberId = await join(admin, team, page, { email, role: member.role })
    if (member.grant) {
      const isDocument = member.grant === 'DOCUMENT'
      // The two grants carry different rights. DOCUMENT gives canPublish without canEdit, which
      // should offer publish alone; CATEGORY gives canEdit without canPublish, which should offer
      // createInCategory alone.
      const members = [{ memberId, canEdit: !isDocument, canReview: false, canPublish: isDocument }]
      const target = `targetType=${member.grant}&targetId=${(isDocument ? document : category).id}`
      await call(admin, 'PUT', `${path}/resource-permissions?${target}`, { members })
      await page.reload()
    }

    await openMenu(page, 'API 문서')
    // The steps ask for buttons without waiting, so the list has to be there before the first one
    // runs.
    await listed(page, 'Second').waitFor()
    const done: string[] = []
    for (const [name, step] of Object.entries(STEPS)) if (await step(page)) done.push(name)
    expect(done).toEqual(member.offered)
  },
)

test('a move and a batch publish that the backend refuses say why', async ({
  backend,
  desktop: { page: owner },
  secondDesktop: { page },
  user: _,
}) => {
  const team = await enterNewTeam(owner)
  const path = `/api/workspaces/${team.id}`
  const shop = await call<Category>(owner, 'POST', `${path}/categories`, { name: 'Shop' })
  await addDocument(owner, team, { title: 'Orders' })
  const { username: email } = await signUp(backend, page)
  const memberId = await join(owner, team, page, { email, role: 'ADMIN' })
  await openMenu(page, 'API 문서')
  const failure = page.locator('.app-pane-failure')
  /** The colleague is faster than the call. */
  const overtake = (address: string, change: () => Promise<unknown>) =>
    page.route(address, (route) => change().then(() => route.continue()), { times: 1 })

  // The route holds the browser's request back until the category is deleted, then lets it go on.
  // The page therefore still offers Shop as a target while the backend no longer knows it. With
  // times set to 1, later requests pass untouched.
  await overtake('**/move', () => call(owner, 'DELETE', `${path}/categories/${shop.id}`))
  await drop(page, 'Orders', rowOf(page, 'Shop'))
  await failure.getByText('카테고리를 찾을 수 없습니다.').waitFor()

  // The role drops to EDITOR only once the publish request is on its way, so the button and the
  // question still appear as for an administrator.
  await overtake('**/publish-latest', () =>
    call(owner, 'PUT', `${path}/members/${memberId}/role`, { role: 'EDITOR' }),
  )
  await button(page, /일괄 배포/).click()
  await question(page).getByRole('button').last().click()
  await failure.getByText('권한').waitFor()
})
