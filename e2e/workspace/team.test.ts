/*
 * Opens the same workspace in two or three browser windows and checks that what one user does
 * reaches the others without costing anyone typed text. One page usually acts as administrator,
 * often straight through the API, while another has an editor open. The tests wait for a visible
 * sign that a change has arrived before they go on, since the next action would otherwise race
 * with it. Other cases compare the offered buttons with a role and then use them, and follow an
 * author who loses his role or his membership.
 */
import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { Category } from '../../contract/api/categories.ts'
import type { DocumentDraft } from '../../contract/api/drafts.ts'
import type { Workspace } from '../../contract/api/workspaces.ts'
import { call } from '../support/api.ts'
import {
  action,
  addDocument,
  destroy,
  edit,
  enterNewTeam,
  join,
  listed,
  open,
  openMenu,
  question,
  requestReview,
  switchTo,
  tab,
  titleField,
  told,
  workArea,
} from '../support/docsPage.ts'
import { test } from '../support/test.ts'
import { signIn, signUp } from '../support/users.ts'
import { waitFor } from '../support/waitFor.ts'

const pane = (page: Page) => workArea(page).locator('.docs-content-area')
/**
 * A scroll position or an input value is read just once per call, so the assertion goes through
 * waitFor to allow for an update that is still on its way.
 */
const isScrolledTo = (page: Page, top: number) =>
  waitFor(async () => expect(await pane(page).evaluate(({ scrollTop }) => scrollTop)).toBe(top))
const hasTitle = (page: Page, title: string) =>
  waitFor(async () => expect(await titleField(page).inputValue()).toBe(title))

/**
 * Merges the first draft of the list that waits for review. A request must have been made before,
 * and no other one may be open in the same list, or the wrong draft could be merged. The list name
 * serves as the path for both reading and merging.
 */
async function approve(admin: Page, team: Workspace, list: 'drafts' | 'category-drafts') {
  const drafts = await call<DocumentDraft[]>(admin, 'GET', `/api/workspaces/${team.id}/${list}`)
  const waiting = drafts.find(({ status }) => status === 'REVIEW_REQUESTED')
  await call(admin, 'POST', `/api/${list}/${waiting?.id}/merge`)
}

test('author and administrator never overwrite each other in one draft', async ({
  backend,
  desktop: { page: admin },
  secondDesktop: { page: author },
  user: _,
}) => {
  const team = await enterNewTeam(admin)
  // Forty rows make the pane tall enough to scroll, because a browser limits scrollTop to what the
  // content allows.
  const queryParameters = Array.from({ length: 40 }, (_, sortOrder) => ({
    keyName: `q${sortOrder}`,
    dataType: 'STRING',
    required: false,
    exampleValue: '',
    defaultValue: '',
    enumValues: '',
    description: '',
    sortOrder,
  }))
  const document = await addDocument(admin, team, { title: 'Orders', queryParameters })
  await join(admin, team, author, {
    email: (await signUp(backend, author)).username,
    role: 'WORKER',
  })
  await edit(author, 'Orders')
  await openMenu(admin, '변경안')
  await listed(admin, 'Orders').click()
  await hasTitle(admin, 'Orders')
  // The position is set before the author saves, so that a redraw which jumps to the top would
  // show.
  await pane(admin).evaluate((element) => element.scrollTo(0, 400))

  // An editor without edits follows, and stays where it is.
  await titleField(author).fill('by the author')
  await action(author, '수정본 저장').click()
  await hasTitle(admin, 'by the author')
  await isScrolledTo(admin, 400)

  // From here the administrator has an edit of his own that is not saved, so the author's next
  // save may no longer replace what is in his editor.
  await titleField(admin).fill('by the administrator')
  await titleField(author).fill('by the author again')
  await action(author, '수정본 저장').click()
  // The new title in the list proves that the author's save has reached this window. Saving
  // earlier would not test the conflict.
  await listed(admin, 'by the author again').waitFor()
  await action(admin, '수정본 저장').click()
  // Even after the question is confirmed the save is turned down, and the typed title stays for
  // copying.
  await question(admin).getByRole('button', { name: '저장' }).click()
  await workArea(admin).getByRole('alert').getByText('복사해 두고 다시 열어 주세요.').waitFor()
  await hasTitle(admin, 'by the administrator')

  // A draft in review is in nobody's editor, and the edits are still there.
  await requestReview(author, 'please')
  await action(admin, '검토요청 취소').waitFor()
  // The heading still has the administrator's unsaved title, not the one the author sent to
  // review.
  await workArea(admin).getByRole('heading', { name: 'by the administrator 수정본' }).waitFor()

  await openMenu(admin, 'API 문서')
  // Leaving with unsaved edits asks first.
  await question(admin).getByRole('button', { name: '이동' }).click()
  await open(admin, 'Orders')
  // The official document is open and scrolled while its draft is merged; it must take the new
  // title in place and keep its position.
  await pane(admin).evaluate((element) => element.scrollTo(0, 300))
  await approve(admin, team, 'drafts')
  await workArea(admin).getByRole('heading', { name: 'by the author again' }).waitFor()
  await isScrolledTo(admin, 300)

  await action(author, '새 수정 시작').click()
  // Unsaved text must outlive the deletion of the document it belongs to.
  await titleField(author).fill('all that is left')
  await call(admin, 'DELETE', `/api/documents/${document.id}`)
  await author.getByRole('alert').getByText('열려 있는 항목이 삭제되었습니다.').waitFor()
  await hasTitle(author, 'all that is left')
})

/**
 * These lists are compared by identity further down, so the table has to use the constants
 * themselves. A copy with equal contents would pass the label check but then take the wrong
 * branch.
 */
const READS = ['버전 보기']
const EDITS = ['버전 보기', '수정 시작']
const MANAGES = ['버전 보기', '수정 시작', '더보기']

// A grant widens the rights on its own target and leaves the other at READS, as the two VIEWER
// rows with a grant show.
test.for([
  { role: 'VIEWER', grant: null, document: READS, category: READS },
  { role: 'VIEWER', grant: 'DOCUMENT', document: EDITS, category: READS },
  { role: 'VIEWER', grant: 'CATEGORY', document: READS, category: EDITS },
  { role: 'WORKER', grant: null, document: EDITS, category: READS },
  { role: 'EDITOR', grant: null, document: EDITS, category: EDITS },
  { role: 'ADMIN', grant: null, document: MANAGES, category: MANAGES },
] as const)(
  'what a $role with the grant $grant is offered succeeds',
  async (member, { backend, desktop: { page: admin }, secondDesktop: { page }, user: _ }) => {
    const team = await enterNewTeam(admin)
    const path = `/api/workspaces/${team.id}`
    const document = await addDocument(admin, team, { title: 'Orders' })
    const category = await call<Category>(admin, 'POST', `${path}/categories`, { name: 'Shop' })
    const { username: email } = await signUp(backend, page)
    const memberId = await join(admin, team, page, { email, role: member.role })
    if (member.grant) {
      const { id } = member.grant === 'DOCUMENT' ? document : category
      const members = [{ memberId, canEdit: true, canReview: false, canPublish: false }]
      const target = `targetType=${member.grant}&targetId=${id}`
      await call(admin, 'PUT', `${path}/resource-permissions?${target}`, { members })
      // The member's page was loaded before the grant was given, so it is loaded again.
      await page.reload()
    }

    const subjects = [
      {
        name: 'Orders',
        offered: member.document,
        list: 'drafts',
        field: '문서 제목',
        deletion: '삭제',
      },
      {
        name: 'Shop',
        offered: member.category,
        list: 'category-drafts',
        field: '카테고리 이름',
        deletion: '카테고리 삭제',
      },
    ] as const
    // Goes as far as the offered buttons allow: READS stops after the version list, EDITS goes on
    // through draft, review and approval, and MANAGES also deletes the result.
    for (const { name, offered, list, field, deletion } of subjects) {
      await openMenu(page, 'API 문서')
      await open(page, name)
      // An icon button is known by its aria-label, others by their text. The order on the page
      // counts too, as the labels are compared as an array.
      const labels = await workArea(page)
        .locator('.docs-strip-actions button')
        .evaluateAll((buttons) => buttons.map((one) => one.ariaLabel ?? one.textContent))
      // The test console button is left out of the comparison, so its presence does not matter
      // here.
      expect(labels.filter((label) => label !== '테스트 콘솔')).toEqual(offered)
      await action(page, '버전 보기').click()
      await page.getByRole('dialog').getByRole('button', { name: /^v1/ }).waitFor()
      await page.keyboard.press('Escape')
      if (offered === READS) continue

      await action(page, '수정 시작').click()
      await told(page, '열었습니다.')
      // The official document that takes its place gets a tab with the same words on it.
      const draftTab = page.getByTitle(`변경안 - ${name}`, { exact: true })
      await draftTab.waitFor()
      await destroy(page, '수정본 삭제')
      // After its draft is deleted a document shows its official version, while a category leaves
      // the editor without a selection. The two need different signs that the deletion is through.
      await (list === 'drafts'
        ? action(page, '버전 보기').waitFor()
        : told(page, '선택된 수정본이 없습니다.'))
      await draftTab.waitFor({ state: 'detached' })
      await openMenu(page, 'API 문서')
      await open(page, name)
      await action(page, '수정 시작').click()
      await action(page, '수정본 저장').waitFor()
      // The new name, such as Orders 2, tells the approved result apart from the original in the
      // steps below.
      await workArea(page).getByLabel(field, { exact: true }).fill(`${name} 2`)
      await requestReview(page, 'first try')
      // Withdrawing the first request leaves one waiting draft, the second, for approve to find.
      await action(page, '검토요청 취소').click()
      await question(page).getByRole('button', { name: '취소하기' }).click()
      await requestReview(page, 'second try')
      await approve(admin, team, list)
      // An approved draft stays in the list until it is hidden, which its author does here.
      await action(page, '변경안에서 숨김').click()
      await question(page).getByRole('button', { name: '숨기기' }).click()
      await listed(page, `${name} 2`).waitFor({ state: 'detached' })
      if (offered !== MANAGES) continue

      await openMenu(page, 'API 문서')
      await open(page, `${name} 2`)
      await destroy(page, deletion)
      await listed(page, `${name} 2`).waitFor({ state: 'detached' })
    }
  },
)

test('a tab brings back what a look at the other list has closed', async ({
  desktop: { page },
  user: _,
}) => {
  await addDocument(page, await enterNewTeam(page), { title: 'Orders' })
  await openMenu(page, 'API 문서')
  await open(page, 'Orders')
  await openMenu(page, '변경안')
  // Changing to the drafts clears the work area but leaves the tab, which must be able to open the
  // document again.
  await told(page, '선택된 수정본이 없습니다.')
  await openMenu(page, 'API 문서')
  await tab(page, 'Orders').click()
  await workArea(page).getByRole('heading', { name: 'Orders' }).waitFor()
})

// WORKER is enough to edit a document, but a category needs EDITOR; both then fall to VIEWER.
test.for([
  { name: 'Orders', role: 'WORKER', field: '문서 제목' },
  { name: 'Shop', role: 'EDITOR', field: '카테고리 이름' },
] as const)(
  'an author who becomes a viewer while typing finishes and saves the text of $name',
  async ({ name, role, field }, { backend, desktop: { page: admin }, secondDesktop, user: _ }) => {
    const { page } = secondDesktop
    const team = await enterNewTeam(admin)
    const path = `/api/workspaces/${team.id}`
    await addDocument(admin, team, { title: 'Orders' })
    await call(admin, 'POST', `${path}/categories`, { name: 'Shop' })
    const { username: email } = await signUp(backend, page)
    const memberId = await join(admin, team, page, { email, role })
    const text = workArea(page).getByLabel(field, { exact: true })
    await openMenu(page, 'API 문서')
    await open(page, name)
    await action(page, '수정 시작').click()
    await text.fill('half a')
    await call(admin, 'PUT', `${path}/members/${memberId}/role`, { role: 'VIEWER' })
    // The role shown in the switcher tells that the page knows of the change, so the rest of the
    // sentence is typed as a viewer.
    await page.locator('.app-switcher-trigger').getByText('뷰어').waitFor()
    await text.fill('half a sentence')

    // Leaving the editor and returning by its tab must bring back text that was never saved.
    await openMenu(page, '대시보드')
    await tab(page, `변경안 - ${name}`).click()
    await waitFor(async () => expect(await text.inputValue()).toBe('half a sentence'))
    await action(page, '수정본 저장').click()
    // The administrator's list shows the text only if the viewer's save was accepted by the
    // backend.
    await openMenu(admin, '변경안')
    await listed(admin, 'half a sentence').waitFor()
  },
)

// The author edits the field named by own, while approvals change the one named by approved;
// member is the property of that second field in the API. Keeping them apart shows whether a draft
// can take in the approved name without losing the author's value.
test.for([
  {
    name: 'Orders',
    kind: 'document',
    list: 'drafts',
    own: '문서 설명',
    approved: '문서 제목',
    member: 'title',
  },
  {
    name: 'Shop',
    kind: 'category',
    list: 'category-drafts',
    own: '기본 URL',
    approved: '카테고리 이름',
    member: 'name',
  },
] as const)(
  'a saved draft of a $kind opens with what was approved since, and an idle window disturbs no save',
  async (subject, { backend, desktop: { page: admin }, secondDesktop, openDesktop, user: _ }) => {
    const { name, list, member } = subject
    const { page: author } = secondDesktop
    const team = await enterNewTeam(admin)
    const path = `/api/workspaces/${team.id}`
    const { id } =
      subject.kind === 'document'
        ? await addDocument(admin, team, { title: name })
        : await call<Category>(admin, 'POST', `${path}/categories`, { name })
    // Takes a change of the name through a draft, a review and a merge, all by the administrator.
    // For a document, approveName('second') sends the started draft with title replaced by second;
    // for a category it replaces name.
    const approveName = async (text: string) => {
      const address = subject.kind === 'document' ? `documents/${id}` : `categories/${id}`
      const draft = await call<{ id: number }>(admin, 'POST', `/api/${address}/drafts/start`)
      await call(admin, 'PUT', `/api/${list}/${draft.id}`, { ...draft, [member]: text })
      await call(admin, 'POST', `/api/${list}/${draft.id}/request-review`, { comment: 'new name' })
      await approve(admin, team, list)
    }
    const field = (page: Page, label: string) => workArea(page).getByLabel(label, { exact: true })
    // Both fields are read in one assertion, so a new name that arrives with a lost author's value
    // fails as well.
    const holds = (page: Page, approved: string, own: string) =>
      waitFor(async () =>
        expect([
          await field(page, subject.approved).inputValue(),
          await field(page, subject.own).inputValue(),
        ]).toEqual([approved, own]),
      )
    const save = async (text: string) => {
      await field(author, subject.own).fill(text)
      await action(author, '수정본 저장').click()
      await told(author, '저장되었습니다.')
    }

    // The account is kept because the same author signs in again in a third window.
    const user = await signUp(backend, author)
    await join(admin, team, author, { email: user.username, role: 'EDITOR' })
    await openMenu(author, 'API 문서')
    await open(author, name)
    await action(author, '수정 시작').click()
    // The value is a URL for both kinds, since the category's field is a base URL and a
    // description takes any text.
    await save('https://first.example')

    // The draft was saved under the old name; opening it again must show second beside the stored
    // URL.
    await approveName('second')
    await listed(author, name).click()
    await holds(author, 'second', 'https://first.example')

    // The same is checked on the way back through a tab instead of the list.
    await openMenu(author, '대시보드')
    await approveName('third')
    await tab(author, '변경안 - ').click()
    await holds(author, 'third', 'https://first.example')

    const { page: other } = await openDesktop()
    await signIn(other, user)
    await switchTo(other, team.name)
    await openMenu(other, '변경안')
    await listed(other, 'third').click()
    await holds(other, 'third', 'https://first.example')
    await field(author, subject.own).fill('https://sec')
    await approveName('fourth')
    await listed(other, 'third').click()
    await holds(other, 'fourth', 'https://first.example')
    // The author's editor was open before fourth was approved and still holds third. His save
    // therefore succeeds with third and the new URL, and the idle window follows to exactly that
    // pair.
    await save('https://second.example')
    await holds(other, 'third', 'https://second.example')
    // Opening the draft once more takes in the approved name again: third becomes fourth, and the
    // second URL stays.
    await listed(other, 'third').click()
    await holds(other, 'fourth', 'https://second.example')
  },
)

test('an author who is removed while typing is told, and has the text until he leaves', async ({
  backend,
  desktop: { page: admin },
  secondDesktop: { page },
  user: _,
}) => {
  const team = await enterNewTeam(admin)
  await addDocument(admin, team, { title: 'Orders' })
  const { username: email } = await signUp(backend, page)
  const memberId = await join(admin, team, page, { email, role: 'WORKER' })
  await edit(page, 'Orders')
  await titleField(page).fill('half a sentence')
  // The membership ends while the title is typed but not saved.
  await call(admin, 'DELETE', `/api/workspaces/${team.id}/members/${memberId}`)
  const notice = page.getByRole('alert').filter({ hasText: '더 이상 멤버가 아닙니다.' })
  await notice.waitFor()
  await hasTitle(page, 'half a sentence')

  await openMenu(page, '대시보드')
  // The draft must still open from its tab with the unsaved title, although the author no longer
  // belongs to the workspace.
  await tab(page, '변경안 - Orders').click()
  await hasTitle(page, 'half a sentence')
  await notice.getByRole('button', { name: '워크스페이스 닫기' }).click()
  // Closing the workspace gives up the unsaved text, so it has to be confirmed.
  await question(page).getByRole('button', { name: '이동' }).click()
  await notice.waitFor({ state: 'detached' })
  // The switcher must no longer name the team, which shows that the page has really left it.
  expect(await page.locator('.app-switcher-trigger').getAttribute('title')).not.toBe(team.name)
})
