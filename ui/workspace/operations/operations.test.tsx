/*
 * Runs the workspace operations against a stubbed backend and checks what the page shows, what the
 * lists hold and which requests were sent. `aPage` supplies the page and the backend, whose
 * answers are keyed by method and path and can be replaced in the middle of a test. An operation
 * that asks something has to run side by side with `answerQuestion`, since it does not finish
 * before the answer, and that helper also gives back the text of the question. Time stamps are
 * plain words such as "saved", so an expectation shows which answer a request was based on.
 */
import { afterEach, describe, expect, it, onTestFinished, vi } from 'vitest'
import { getCurrentDecision } from '../../core/dialogs/decisionQueue.ts'
import { pickDecisionVerb } from '../../core/dialogs/decisionWording.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { changeCurrentUser } from '../../core/session/currentUser.ts'
import { aUser } from '../../core/testing/records.ts'
import { heldAnswer, NO_NETWORK, refusal } from '../../core/testing/stubBackend.ts'
import { aCategoryDetail, aDocumentDetail } from '../../model/testing/details.ts'
import { aDocumentForm } from '../../model/testing/forms.ts'
import { openDialog, type Page } from '../page/page.ts'
import { refresh } from '../page/refresh.ts'
import { show } from '../page/show.ts'
import { isUnsaved } from '../page/unsaved.ts'
import {
  answerQuestion,
  aPage,
  aRecord,
  edit,
  openOf,
  PATHS,
  shownName,
  typeName,
} from '../testing/aPage.ts'
import {
  addCategory,
  deleteOpenCategory,
  moveCategoryTo,
  renameCategory,
  saveCategory,
} from './categories.ts'
import { createNewDocument, deleteOpenDocument, moveDocumentTo, saveDocument } from './documents.ts'
import { removeDraft, requestReview, saveDraft, withdrawReviewRequest } from './drafts.ts'
import { publishLatestVersions } from './publishing.ts'
import { sendToTestConsole } from './testConsole.ts'

const CATEGORY = PATHS.category
/**
 * Agrees to the question that publishing asks. Callers destructure the second result to get its
 * text.
 */
const publish = (page: Page) => Promise.all([publishLatestVersions(page), answerQuestion(true)])

// Each row pairs a request with the operation that sends it. The key has to match the path
// exactly, for it is the place where the refusal is put.
it.each([
  ['POST /api/workspaces/1/categories', (page: Page) => addCategory(page, null)],
  [`PUT ${CATEGORY}`, (page: Page) => renameCategory(page, 1, 'new')],
  [`PUT ${CATEGORY}/move`, (page: Page) => moveCategoryTo(page, 1, null, 0)],
  ['POST /api/workspaces/1/documents', (page: Page) => createNewDocument(page, 1, 'API')],
  ['PUT /api/documents/2/move', (page: Page) => moveDocumentTo(page, 2, 1, 0)],
  ['POST /api/workspaces/1/shared-documents/publish-latest', publish],
])('says beside the lists why %s failed, and leaves all as it was', async (call, act) => {
  const { page, backend } = await aPage('document')
  // Taken before the operation, so rows that are shown ahead of the answer, such as a new
  // document's, must be gone again after the refusal.
  const { categories, documents } = page.lists.read()
  const { open } = page.read()
  backend.answers[call] = refusal(409, 'Not now')
  await act(page)
  expect(page.read().navigation).toEqual({ running: [], failure: 'Not now' })
  expect(page.lists.read()).toMatchObject({ categories, documents })
  // `toBe` compares identity: the open thing must be the very same object, not an equal copy.
  expect(page.read().open).toBe(open)
})

it('names five documents in the question of a batch, and publishes all', async () => {
  const { page, backend } = await aPage(null)
  // Seven documents, two more than the question names.
  const ids = [1, 2, 3, 4, 5, 6, 7]
  page.lists.change(() => ({ documents: ids.map((id) => aDocumentDetail(id)) }))
  const sent = vi.fn(() => ({}))
  backend.answers['POST /api/workspaces/1/shared-documents/publish-latest'] = sent
  const [, question] = await publish(page)
  expect(question.split('\n').slice(5, 7)).toEqual(['- Document 5 v1', '외 2건'])
  // All seven go out with their version numbers in the same order as the ids, including the two
  // that were not named.
  const versionNumbers = ids.map(() => 1)
  expect(sent).toHaveBeenCalledWith({ sourceDocumentIds: ids, versionNumbers }, {})
})

describe('the question of a batch', () => {
  // Each pattern accepts the Korean or the English sentence, so the table can use it for both
  // languages. The counts in `UNSEEN` are fixed at 2, which both rows that expect it have to
  // yield.
  const SEEN = /^(?:기존 공유|People with)/
  const UNSEEN = /^(?:처음 배포하는 문서 2건은|Existing shares .* the 2 documents)/

  // The language is shared by all tests, and the others compare Korean sentences.
  afterEach(() => setAppLanguage('ko'))

  // The numbers are the published versions, null for a document never published. `[null, 1, null]`
  // has two first publications and one former version, so both sentences are due, and `[null,
  // null]` leaves no reader of a former version.
  it.each([
    ['ko', [1, 1], [SEEN], '배포'],
    ['ko', [null, 1, null], [SEEN, UNSEEN], '배포'],
    ['en', [null, null], [UNSEEN], 'Publish'],
  ] as const)(
    'promises changes to partners only where they read a former version: %s %j',
    async (language, published, expected, verb) => {
      await setAppLanguage(language)
      const { page, backend } = await aPage(null)
      // The array index serves as the id. The latest version is 2 throughout, so a document
      // published as 1 has something new to publish.
      page.lists.change(() => ({
        documents: published.map((publishedVersionNumber, id) =>
          aDocumentDetail(id, { publishedVersionNumber, latestVersionNumber: 2 }),
        ),
      }))
      backend.answers['POST /api/workspaces/1/shared-documents/publish-latest'] = {}
      const [, question] = await publish(page)
      // Skips the question and one line for each document. What is left are the promises.
      const promises = question.split('\n').slice(1 + published.length)
      expect(promises).toEqual(expected.map((line) => expect.stringMatching(line)))
      // The verb on the button is derived from the text of the question, so rewording a question
      // can change it.
      expect(pickDecisionVerb(question)).toBe(verb)
    },
  )
})

it('moves the open document under its typed text, which is then stored at the new place', async () => {
  const { page, backend } = await aPage('document')
  // The answer to the move brings a new category and a new version number, and the save further
  // down has to use both.
  const moved = { categoryId: 1, latestVersionNumber: 2 }
  backend.answers['PUT /api/documents/1/move'] = aRecord('document', 'stored', moved)
  typeName(page, 'mine')
  // Kept for comparison: the move must replace the record underneath and leave the typed form and
  // its key alone.
  const { form, formKey } = openOf(page)
  await moveDocumentTo(page, 1, 1, 0)
  expect(openOf(page)).toMatchObject({ form, formKey, record: moved })

  const save = vi.fn(() => aRecord('document', 'mine', moved))
  backend.answers['PUT /api/documents/1'] = save
  await saveDocument(page)
  // The title comes from the form, but place and expected version come from the record that the
  // move left behind.
  const document = { title: 'mine', categoryId: 1, expectedLatestVersionNumber: 2 }
  expect(save.mock.calls).toMatchObject([[{ document }, {}]])
})

it('moves the open document as the running save leaves it', async () => {
  const { page, backend } = await aPage('document')
  // The save is held open so that the move has to wait for it. The move itself may be refused,
  // since only what it sent is checked.
  const [held, move] = [heldAnswer<unknown>(), vi.fn(() => refusal(409))]
  backend.answers['PUT /api/documents/1'] = held.answer
  backend.answers['PUT /api/documents/1/move'] = move
  typeName(page, 'mine')
  // Both start without waiting for each other, the save first. The order in the array matters.
  const moving = Promise.all([saveDocument(page), moveDocumentTo(page, 1, 1, 0)])
  // The save answers with version 2. The move reads the row after that and must expect 2, not the
  // number from when it was called.
  held.give(aRecord('document', 'mine', { latestVersionNumber: 2 }))
  await moving
  expect(move.mock.calls).toMatchObject([[{ expectedLatestVersionNumber: 2 }, {}]])
})

describe('a personal category', () => {
  // In the first row another field was edited, so the name in the form follows the rename. In the
  // second the name itself was edited, so "mine" stays in the form while the saved state says
  // "renamed".
  it.each([
    [{ baseUrl: 'https://a.example' }, 'renamed'],
    [{ name: 'mine' }, 'mine'],
  ])('takes a new name from the tree unless its own was edited (%#)', async (edits, name) => {
    const { page, backend } = await aPage('category')
    backend.answers[`PUT ${CATEGORY}`] = aRecord('category', 'renamed')
    edit(page, edits)
    await renameCategory(page, 1, 'renamed')
    expect(openOf(page)).toMatchObject({ form: { ...edits, name }, saved: { name: 'renamed' } })
  })

  it('sends only its changed parts, and after a failure only those that are left', async () => {
    const { page, backend } = await aPage('category')
    const renamed = aRecord('category', 'new')
    // The assignment is also the value returned. Once the name is stored, later reads give the new
    // name too, as a real server would.
    backend.answers[`PUT ${CATEGORY}`] = () => (backend.answers[`GET ${CATEGORY}`] = renamed)
    backend.answers[`PUT ${CATEGORY}/guide`] = refusal(500)
    edit(page, { name: 'new', guideContent: '<p>Guide</p>' })
    await saveCategory(page)
    // The name is stored and the guide is not, so the page reports a failure and still counts as
    // unsaved.
    expect([page.read().message.tone, isUnsaved(openOf(page))]).toEqual(['error', true])

    backend.answers[`PUT ${CATEGORY}/guide`] = { ...renamed, guideContent: '<p>Guide</p>' }
    await saveCategory(page)
    expect([page.read().message.tone, isUnsaved(openOf(page))]).toEqual(['muted', false])
    // Three requests for two saves: the name once, the guide twice. A name sent again would show
    // as a fourth.
    expect(backend.calls.filter((call) => call.startsWith('PUT'))).toEqual(
      ['', '/guide', '/guide'].map((part) => `PUT ${CATEGORY}${part}`),
    )
  })

  it('is known as saved where the answer was lost and the name has changed since', async () => {
    const { page, backend } = await aPage('category')
    // No answer at all, unlike a refusal: the page cannot know whether the guide was stored.
    backend.answers[`PUT ${CATEGORY}/guide`] = NO_NETWORK
    edit(page, { guideContent: '<p>Guide</p>' })
    await saveCategory(page)
    // The guide in this record shows that it was stored after all, and the name has changed
    // besides. The page has to take both as saved.
    const renamed = aRecord('category', 'renamed', { guideContent: '<p>Guide</p>' })
    Object.assign(backend.answers, { [`PUT ${CATEGORY}`]: renamed, [`GET ${CATEGORY}`]: renamed })
    await renameCategory(page, 1, 'renamed')
    // A further edit on top of it. If the page still held the old guide as its base, this save
    // would look like a conflict.
    edit(page, { guideContent: '<p>Guide and more</p>' })
    backend.answers[`PUT ${CATEGORY}/guide`] = { ...renamed, guideContent: '<p>Guide and more</p>' }
    await saveCategory(page)
    expect([page.read().message.tone, isUnsaved(openOf(page))]).toEqual(['muted', false])
  })

  it("is not saved over another page's save", async () => {
    const { page, backend } = await aPage('category')
    typeName(page, 'mine')
    // What is stored now differs from what the page was opened with, as if somebody else had saved
    // in between.
    backend.answers[`GET ${CATEGORY}`] = aRecord('category', 'theirs')
    await saveCategory(page)
    expect(page.read().message.text).toContain('복사해 두고 다시 열어 주세요.')
    // No request was sent, and the typed name is still there for the user to copy.
    expect([backend.countOf(`PUT ${CATEGORY}`), shownName(page)]).toEqual([0, 'mine'])
  })

  // Three of the counts are above zero and the rest are zero. The zeros must not appear as lines
  // in the question.
  const IMPACT = {
    descendantCategoryCount: 2,
    documentCount: 3,
    publishedDocumentCount: 0,
    directShareCount: 0,
    publicLinkCount: 4,
    gitConnectionCount: 0,
    openDraftCount: 0,
  }
  // With an impact from the server, categories and documents share one line and the public links
  // get another. When that request fails, the counts come from the lists on the page, and they say
  // nothing of links.
  it.each([
    [
      IMPACT,
      [
        '하위 카테고리 2개와 문서 3건이 함께 삭제됩니다.',
        '공개 링크 4건이 영향을 받을 수 있습니다.',
      ],
    ],
    [
      refusal(500),
      ['하위 카테고리 1개도 함께 삭제됩니다.', '이 카테고리 아래 문서 1개도 함께 삭제됩니다.'],
    ],
  ])('says what its deletion takes along (%#)', async (impact, lines) => {
    const { page, backend } = await aPage('category')
    // Category 2 lies under category 1 and holds document 1, so the fallback has to look below the
    // direct children. Document 2 is not in that category and must not be counted.
    page.lists.change(({ categories }) => ({
      categories: [...categories, aCategoryDetail(2, { parentId: 1 })],
      documents: [aDocumentDetail(1, { categoryId: 2 }), aDocumentDetail(2)],
    }))
    backend.answers[`GET ${CATEGORY}/impact`] = impact
    const [, question] = await Promise.all([deleteOpenCategory(page), answerQuestion(false)])
    // Leaves out the first line, the question, and the last, so only the consequences are
    // compared.
    expect(question.split('\n').slice(1, -1)).toEqual(lines)
    expect(backend.countOf(`DELETE ${CATEGORY}`)).toBe(0)
  })
})

it.each([
  ['document', deleteOpenDocument],
  ['category', deleteOpenCategory],
] as const)('asks once about a %s, however often it is pressed before', async (kind, press) => {
  const { page, backend } = await aPage(kind)
  // Held back so that both presses happen before any question can be asked.
  const impact = heldAnswer<object>()
  backend.answers[`GET ${PATHS[kind]}/impact`] = impact.answer
  void press(page)
  void press(page)
  impact.give({})
  await answerQuestion(false)
  // One answer settles both presses. A second question would still be waiting here.
  expect(getCurrentDecision()).toBeNull()
})

it.each([
  ['document', deleteOpenDocument],
  ['category', deleteOpenCategory],
] as const)(
  'asks anew about a %s that holds more by now, and deletes that',
  async (kind, press) => {
    const { page, backend } = await aPage(kind)
    // Two successive states of the same thing: one open draft at first, two by the time of the
    // deletion.
    const impacts = [1, 2].map((count) => ({ openDraftCount: count, state: `state ${count}` }))
    // Each read takes the next state off the list, so the second question must come from a second
    // read.
    backend.answers[`GET ${PATHS[kind]}/impact`] = () => impacts.shift()
    // Refuses unless the state from the second impact is sent along, so agreeing to the first
    // question cannot delete more than it named.
    const remove = vi.fn((_: unknown, { expectedState }: Readonly<Record<string, string>>) =>
      expectedState === 'state 2'
        ? { deletedCategoryIds: [1], deletedDocumentIds: [] }
        : refusal(409, 'Changed', 'DELETION_CHANGED'),
    )
    backend.answers[`DELETE ${PATHS[kind]}`] = remove
    const deleting = press(page)
    expect(await answerQuestion(true)).toContain('수정본 1건')
    // The `s` flag lets the dot match line breaks, because the notice and the new count stand on
    // different lines.
    expect(await answerQuestion(true)).toMatch(/^삭제할 내용이 변경되었습니다.*수정본 2건/s)
    await deleting
    expect(remove).toHaveBeenCalledTimes(2)
    // The refusal in between leaves no message behind, since the user was simply asked again.
    expect(page.read()).toMatchObject({ open: { kind: 'nothing' }, message: { text: '' } })
  },
)

it('says whose work and which readers the deletion of a document concerns', async () => {
  const { page, backend } = await aPage('document')
  // The published version number is 2, yet the question speaks of one published document: the
  // number says that there is one, not how many.
  backend.answers['GET /api/documents/1/impact'] = {
    publishedVersionNumber: 2,
    openDraftCount: 2,
    directShareCount: 1,
    publicLinkCount: 3,
  }
  const [, question] = await Promise.all([deleteOpenDocument(page), answerQuestion(false)])
  expect(question.split('\n').slice(1, -1)).toEqual([
    '작성 중이거나 검토 중인 수정본 2건이 함께 삭제됩니다.',
    '현재 공유함 반영 문서 1건이 연결돼 있습니다.',
    '직접 공유 1건과 공개 링크 3건이 영향을 받을 수 있습니다.',
  ])
})

// Both kinds go through the same tests, because they share their operations and differ only in
// paths, calls and words.
describe.each(['document-draft', 'category-draft'] as const)('a %s', (kind) => {
  const REQUEST = `POST ${PATHS[kind]}/request-review`
  // A draft without changed sections is not sent for review, so tests that are to get as far as
  // the request need this.
  const CHANGED = { changedSections: ['기본 정보'] }
  // Opens a team draft with an unsaved name and the review dialog in front. `saved` is added to
  // what the server answers to the save, which decides how the request goes on.
  async function inDialog(saved: object) {
    const { page, backend } = await aPage(kind, 'TEAM')
    backend.answers[`PUT ${PATHS[kind]}`] = aRecord(kind, 'mine', saved)
    typeName(page, 'mine')
    openDialog(page, { name: 'review-request' })
    return { page, backend }
  }

  it('is saved, sent for review, taken back and deleted, each time as its user sees it', async () => {
    const { page, backend } = await inDialog({ ...CHANGED, updatedAt: 'saved' })
    const waiting = (updatedAt: string) =>
      aRecord(kind, 'mine', { ...CHANGED, status: 'REVIEW_REQUESTED', updatedAt })
    const request = vi.fn(() => waiting('requested'))
    const withdraw = vi.fn(() => aRecord(kind, 'mine', { ...CHANGED, updatedAt: 'withdrawn' }))
    const remove = vi.fn()
    backend.answers[REQUEST] = request
    backend.answers[`POST ${PATHS[kind]}/cancel-review-request`] = withdraw
    backend.answers[`DELETE ${PATHS[kind]}`] = remove
    expect(await requestReview(page, ' please ')).toBeNull()
    // The memo arrives trimmed, and the stamp is the one from the save just made, not the one the
    // page was opened with.
    expect(request).toHaveBeenCalledWith({ comment: 'please' }, { expectedUpdatedAt: 'saved' })
    expect(page.read()).toMatchObject({ dialog: null, open: { mode: 'view' } })
    expect(page.read().message.text).toContain('저장하고 검토 요청했습니다.')

    // Not awaited yet: the question opens first, and the refresh below changes the draft behind
    // it.
    const withdrawing = withdrawReviewRequest(page)
    backend.answers[`GET ${PATHS[kind]}`] = waiting('on a new version')
    await refresh(page)
    await Promise.all([withdrawing, answerQuestion(true)])
    // The stamp of the refreshed record proves that the draft is read again after the answer.
    expect(withdraw).toHaveBeenCalledWith(undefined, { expectedUpdatedAt: 'on a new version' })
    expect(openOf(page)).toMatchObject({ mode: 'edit', record: { status: 'WORKING' } })

    await Promise.all([removeDraft(page, 'delete'), answerQuestion(true)])
    // Carries the stamp from the answer to the withdrawal, so that answer must have reached the
    // open draft.
    expect(remove).toHaveBeenCalledWith(undefined, { expectedUpdatedAt: 'withdrawn' })
  })

  it("is a colleague's: each question names them, and saving asks once for each opening", async () => {
    changeCurrentUser(aUser(2, 'admin@example.com'))
    // The signed-in user is shared between tests, so it is reset even if an expectation fails.
    onTestFinished(() => changeCurrentUser(null))
    const { page, backend } = await inDialog({})
    const save = `PUT ${PATHS[kind]}`
    const [, removal] = await Promise.all([removeDraft(page, 'delete'), answerQuestion(false)])
    expect(removal).toContain('작성자: seoyun@example.com')

    const [, question] = await Promise.all([saveDraft(page), answerQuestion(false)])
    expect(question).toMatch(/^seoyun@example.com님의 수정본 "mine"을 저장할까요/)
    // The question was declined, so nothing was sent.
    expect(backend.countOf(save)).toBe(0)
    await Promise.all([saveDraft(page), answerQuestion(true)])
    typeName(page, 'mine again')
    // Runs without anybody to answer. If the agreement given just before did not hold for this
    // opening, the test would wait here for a question.
    await saveDraft(page)
    expect(backend.countOf(save)).toBe(2)

    // Leaving the draft and coming back makes a new opening, for which the former agreement no
    // longer counts.
    await show(page, { kind: 'document', id: 2 })
    await show(page, { kind, id: 1 })
    typeName(page, 'mine')
    // Requesting a review would save the typed name first, so it asks as well. After the refusal
    // the count of saves stays at 2.
    await Promise.all([requestReview(page, 'memo'), answerQuestion(false)])
    expect(backend.countOf(save)).toBe(2)
  })

  // The save itself succeeds, but its answer carries a status that cannot be edited.
  it('leaves its editor when the save answers that it waits for review', async () => {
    const { page } = await inDialog({ status: 'REVIEW_REQUESTED' })
    await saveDraft(page)
    expect(openOf(page).mode).toBe('view')
  })

  // The three stops in their order: a blank memo ends it before the save, a save without changed
  // sections ends it before the request, and the last row gets as far as a refusal by the server.
  it.each([
    ['  ', CHANGED, '검토 요청 메모를 입력해 주세요.', 0],
    ['memo', {}, '변경된 내용이 없어 검토 요청을 보낼 수 없습니다.', 0],
    ['memo', CHANGED, 'Not now', 1],
  ])('says in the dialog why it is not sent (%#)', async (memo, saved, sentence, requests) => {
    const { page, backend } = await inDialog(saved)
    backend.answers[REQUEST] = refusal(409, 'Not now')
    expect(await requestReview(page, memo)).toBe(sentence)
    // The dialog stays open in all three rows, so the sentence has a place to appear.
    expect([page.read().dialog?.name, backend.countOf(REQUEST)]).toEqual([
      'review-request',
      requests,
    ])
  })
})

// After the deletion the official document is to take the draft's place. If it cannot be read, the
// page shows nothing instead, and the deletion still counts as done.
it.each([
  [aRecord('document', 'official'), 'document'],
  [refusal(500), 'nothing'],
])(
  'tells no failure of a deleted draft, whatever its document answers (%#)',
  async (answer, kind) => {
    const { page, backend } = await aPage('document-draft', 'TEAM')
    backend.answers['DELETE /api/drafts/1'] = undefined
    backend.answers['GET /api/documents/1'] = answer
    await Promise.all([removeDraft(page, 'delete'), answerQuestion(true)])
    expect(page.read()).toMatchObject({
      open: { kind },
      message: { text: '' },
      navigation: { failure: '' },
    })
  },
)

it.each(['document-draft', 'category-draft'] as const)(
  'warns of unsaved edits before a %s is hidden',
  async (kind) => {
    const { page } = await aPage(kind, 'TEAM')
    // The question is answered with no, so the draft stays and can be asked about twice. The `[0]`
    // picks the text that `answerQuestion` returns.
    const refuseHiding = async () =>
      (await Promise.all([answerQuestion(false), removeDraft(page, 'hide')]))[0]
    // Asked before anything is typed, as the comparison: the warning must be missing here and
    // present afterwards.
    const plain = await refuseHiding()
    typeName(page, 'mine')
    expect(plain).not.toContain('저장하지 않은')
    expect(await refuseHiding()).toMatch(/숨길까요.*저장하지 않은 변경사항은 사라집니다/s)
    expect(shownName(page)).toBe('mine')
  },
)

it('hands unsaved edits to the test console, with all that the category passes down', async () => {
  const { page, backend } = await aPage(null, 'TEAM')
  const header = (keyName: string, valueExample: string) => ({ id: 1, keyName, valueExample })
  // The draft lies in category 2, so opening it also reads that category with the values it passes
  // down.
  backend.answers['GET /api/drafts/1'] = aRecord('document-draft', 'stored', { categoryId: 2 })
  backend.answers['GET /api/workspaces/1/categories/2'] = {
    ...aCategoryDetail(2),
    effectiveBaseUrl: 'https://shop.example/',
    effectiveHeaders: [header('Authorization', 'Bearer x'), header('X-Team', 'category')],
  }
  // Puts category 2 under category 1, from which the expected path is built.
  page.lists.change(({ categories }) => ({
    categories: [...categories, aCategoryDetail(2, { parentId: 1 })],
  }))
  await show(page, { kind: 'document-draft', id: 1 })
  const row = { id: 'a', required: true, defaultValue: '', enumValues: '', type: 'STRING' } as const
  edit(
    page,
    aDocumentForm({
      title: 'Pay',
      method: 'POST',
      endpointTemplate: '/orders/{id}',
      pathParams: [{ ...row, key: 'id', value: '7', description: 'Order' }],
      queryParams: [{ ...row, key: 'dry', value: '', defaultValue: 'no', description: '' }],
      headers: [{ id: 'h', key: 'x-team', value: 'document', description: '' }],
      requestBodyFormat: 'JSON',
      requestBodyFields: [{ ...row, depth: 0, name: 'by', example: 'card', desc: '', length: '' }],
    }),
  )
  sendToTestConsole(page)
  // The slash at the end of the base address is gone, and the empty query value is replaced by its
  // default "no". The document's "x-team" takes the place of the category's "X-Team", so names are
  // compared regardless of case, while "Authorization" is inherited. The JSON body format adds a
  // content type, and the body takes its value from the field's example.
  expect(vi.mocked(page.openEndpointTest).mock.calls[0]?.[0]).toMatchObject({
    documentId: 1,
    label: 'Pay 수정본',
    categoryPath: ['stored', 'Category 2'],
    method: 'POST',
    baseUrl: 'https://shop.example',
    pathTemplate: '/orders/{id}',
    pathParams: [{ key: 'id', value: '7', description: 'Order' }],
    queryParams: [{ key: 'dry', value: 'no' }],
    headers: [
      { key: 'Authorization', value: 'Bearer x' },
      { key: 'x-team', value: 'document' },
      { key: 'Content-Type', value: 'application/json' },
    ],
    body: '{\n  "by": "card"\n}',
  })
})
