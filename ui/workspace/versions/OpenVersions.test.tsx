import { act, cleanup, fireEvent, render, screen, waitFor, within } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it, vi } from 'vitest'
import type { CategoryVersionDetail } from '../../../contract/api/categories.ts'
import type { Workspace } from '../../../contract/api/workspaces.ts'
import { DecisionDialogHost } from '../../core/dialogs/DecisionDialogHost.tsx'
import { invalidateApiReadCache } from '../../core/http/readCache.ts'
import { ScreenContext } from '../../core/screens/screenContext.ts'
import { aUser, aWorkspace } from '../../core/testing/records.ts'
import { heldAnswer, refusal, stubBackend } from '../../core/testing/stubBackend.ts'
import { aHeader, aVersion } from '../../editors/sheet/sampleVersions.ts'
import { PageDialogs } from '../dialogs/PageDialogs.tsx'
import { WorkspaceLists } from '../lists/WorkspaceLists.tsx'
import { holdTurn, openDialog, type Page } from '../page/page.ts'
import { rightsOf } from '../page/rights.ts'
import { show } from '../page/show.ts'
import { usePage } from '../page/usePage.ts'

afterEach(() => {
  cleanup()
  invalidateApiReadCache()
  vi.unstubAllGlobals()
})

const DOCUMENT = '/api/documents/5'
const CATEGORY = '/api/workspaces/1/categories/7'
const VERSIONS = [3, 2, 1].map((number) =>
  aVersion(number, { description: `Text ${number}`, published: number === 2 }),
)
const documentAs = (description: string) => ({
  ...aVersion(3, { description }),
  id: 5,
  workspaceId: 1,
  latestVersionNumber: 3,
  effectiveCategoryHeaders: [],
})
const categoryVersion = (versionNumber: number, values: Partial<CategoryVersionDetail>) => ({
  ...aVersion(versionNumber),
  name: 'Orders',
  parentId: null,
  baseUrl: null,
  guideContent: '<p>Read me</p>',
  ...values,
})
const HEADERS = [aHeader('A'), aHeader('B')]
const CATEGORY_VERSIONS = [
  categoryVersion(2, { headers: HEADERS.toReversed(), guideContent: '<p><b>Read me</b></p>' }),
  categoryVersion(1, { headers: HEADERS, name: 'Sales', parentId: 12, baseUrl: '' }),
]
const categoryAs = (name: string, parentId: number | null) => ({
  id: 7,
  name,
  parentId,
  sortOrder: 0,
  baseUrl: null,
  headers: [],
  guideContent: '',
})

const noConsole = () => {}

interface Seen {
  page: Page
  restoreAgain: () => void
}

function Dialogs({ seen }: { readonly seen: Seen }) {
  const [page, state] = usePage(noConsole)
  const [restoreKey, setRestoreKey] = useState(0)
  Object.assign(seen, { page, restoreAgain: () => setRestoreKey(restoreKey + 1) })
  const rights = rightsOf(page.workspace, state.open)
  return <PageDialogs {...{ page, state, rights, restoreKey }} />
}

interface Scene {
  readonly kind?: 'document' | 'category'
  readonly versionId?: number
  readonly answers?: Record<string, unknown>
  readonly workspace?: Partial<Workspace>
}

/** A page with the document or the category open, and its version dialog above it. */
async function openVersions({ kind = 'document', versionId, answers, workspace }: Scene = {}) {
  const detailsAt = (path: string, versions: readonly { readonly id: number }[]) => ({
    [`GET ${path}/versions`]: versions,
    ...Object.fromEntries(
      versions.map((version) => [`GET ${path}/versions/${version.id}`, version]),
    ),
  })
  const backend = stubBackend({
    'GET /api/workspaces/1/categories': [categoryAs('Orders', null)],
    'GET /api/workspaces/1/documents': [documentAs('')],
    [`GET ${DOCUMENT}`]: documentAs('Text 3'),
    [`GET ${CATEGORY}`]: categoryAs('Orders', null),
    ...detailsAt(DOCUMENT, VERSIONS),
    ...detailsAt(CATEGORY, CATEGORY_VERSIONS),
    ...answers,
  })
  const fetched = vi.spyOn(globalThis, 'fetch')
  const seen = {} as Seen
  const context = {
    user: aUser(),
    workspace: aWorkspace(1, { scope: 'PERSONAL', ...workspace }),
    navigate() {},
  }
  render(
    <ScreenContext value={context}>
      <WorkspaceLists>
        <Dialogs seen={seen} />
      </WorkspaceLists>
      <DecisionDialogHost />
    </ScreenContext>,
  )
  const { page } = seen
  await act(() => show(page, { kind, id: kind === 'document' ? 5 : 7 }))
  act(() => openDialog(page, { name: 'versions', versionId: versionId ?? null }))
  await screen.findByRole('dialog', { name: /변경 비교$/ })
  const restores = () =>
    fetched.mock.calls.flatMap(
      ([address]) => /versions\/(.*restore.*)/.exec(`${address}`)?.[1] ?? [],
    )
  return { backend, page, restores, restoreAgain: () => act(seen.restoreAgain) }
}

const button = (name: string | RegExp) => screen.getByRole<HTMLButtonElement>('button', { name })
const base = () => screen.getByRole<HTMLSelectElement>('combobox')
const marks = () => [...document.querySelectorAll('del, ins')].map((mark) => mark.textContent)
const showsMarks = (...texts: string[]) => waitFor(() => expect(marks()).toEqual(texts))

async function press(...names: (string | RegExp)[]) {
  for (const name of names) {
    await waitFor(() => expect(button(name).disabled).toBe(false))
    fireEvent.click(button(name))
  }
}

it('compares the newest version with the one before, or with any earlier one', async () => {
  await openVersions()
  await showsMarks('Text 2', 'Text 3')
  expect(button('현재 최신 버전').disabled).toBe(true)

  fireEvent.change(base(), { target: { value: '101' } })
  await showsMarks('Text 1', 'Text 3')

  await press(/^v1/)
  await screen.findByText('첫 저장 버전')
  expect([marks(), base().disabled, base().textContent]).toEqual([[], true, '신규 상태'])
})

it('shows which title a version would bring back', async () => {
  const renamed = { [`GET ${DOCUMENT}/versions/101`]: aVersion(1, { title: 'Old name' }) }
  await openVersions({ versionId: 101, answers: renamed })
  await screen.findByRole('heading', { name: 'Old name' })
})

it('shows the named version again when a notification of it is opened again', async () => {
  const { restoreAgain } = await openVersions({ versionId: 103 })
  await press(/^v1/)
  await screen.findByText('첫 저장 버전')
  restoreAgain()
  await showsMarks('Text 2', 'Text 3')
})

it('shows no late answer under another version', async () => {
  const late = heldAnswer()
  await openVersions({ answers: { [`GET ${DOCUMENT}/versions/103`]: late.answer } })
  await press(/^v2/)
  await showsMarks('Text 1', 'Text 2')
  await act(async () => late.give(VERSIONS[0]))
  expect(marks()).toEqual(['Text 1', 'Text 2'])
})

it.each<[Scene, string]>([
  [{ versionId: 999 }, '요청한 버전을 찾을 수 없습니다. 버전 목록에서 다른 버전을 선택해 주세요.'],
  [{ answers: { [`GET ${DOCUMENT}/versions`]: [] } }, '아직 저장된 버전이 없습니다.'],
])('selects nothing and says why: %j', async (scene, text) => {
  await openVersions(scene)
  await screen.findAllByText(text)
  screen.getByText('왼쪽에서 버전을 선택하면 상세가 표시됩니다.')
  expect([button('선택 버전 복원').disabled, button('배포 버전 지정').disabled]).toEqual([
    true,
    true,
  ])
})

it.each([
  ['', VERSIONS],
  ['/103', VERSIONS[0]],
  ['/102', VERSIONS[1]],
])('tells of a failed reading of versions%s, and tries again', async (path, answer) => {
  const call = `GET ${DOCUMENT}/versions${path}`
  const { backend } = await openVersions({ answers: { [call]: refusal(400, 'Not now') } })
  await screen.findByText('Not now')
  expect(screen.queryByText('아직 저장된 버전이 없습니다.')).toBeNull()
  backend.answers[call] = answer
  await press('다시 시도')
  await showsMarks('Text 2', 'Text 3')
})

it('publishes in the place of the version that it named, and of no other', async () => {
  const publish = vi.fn(() => refusal(409, 'Somebody was faster', 'VERSION_CONFLICT'))
  const { backend } = await openVersions({
    versionId: 101,
    answers: { [`POST ${DOCUMENT}/versions/101/publish`]: publish },
  })
  const impact = { directShareCount: 1, publicLinkCount: 0 }
  for (const publishedVersionNumber of [2, 3]) {
    backend.answers[`GET ${DOCUMENT}/impact`] = { ...impact, publishedVersionNumber }
    await press('배포 버전 지정')
    await screen.findByText(new RegExp(`v${publishedVersionNumber} 버전이 이 버전으로 교체`))
    await press('이 버전으로 배포')
    await screen.findByText('Somebody was faster')
    await waitFor(() => expect(button('배포 버전 지정').disabled).toBe(false))
    expect(publish).toHaveBeenLastCalledWith(undefined, {
      expectedPublishedVersionNumber: `${publishedVersionNumber}`,
    })
  }
})

it('publishes an older version, also when nothing can be read before and after', async () => {
  const { backend, page } = await openVersions({
    versionId: 101,
    answers: { [`POST ${DOCUMENT}/versions/101/publish`]: {} },
  })
  await screen.findByText('첫 저장 버전')
  for (const call of Object.keys(backend.answers).filter((call) => call.startsWith('GET'))) {
    backend.answers[call] = refusal(400, 'Not now')
  }
  backend.answers[`GET ${DOCUMENT}/impact`] = refusal(400, 'No impact')
  await press('배포 버전 지정')
  await screen.findByText('No impact')
  await press('이 버전으로 배포')

  await screen.findByText('v1 버전을 공유함에 배포했습니다.')
  await waitFor(() => expect(backend.countOf(`GET ${DOCUMENT}/versions`)).toBe(2))
  expect(button('현재 배포 버전').disabled).toBe(true)
  expect(button(/^v\d 배포 버전/).textContent).toMatch(/^v1/)
  expect(page.lists.read().documents[0]?.publishedVersionNumber).toBe(1)
})

it('offers a worker neither restoring nor publishing', async () => {
  await openVersions({ versionId: 101, workspace: { scope: 'TEAM', currentUserRole: 'WORKER' } })
  await screen.findByText('첫 저장 버전')
  expect([button('선택 버전 복원').disabled, button('배포 버전 지정').disabled]).toEqual([
    true,
    true,
  ])
})

it.each([
  ['document', DOCUMENT, documentAs('Text 1'), 'description', 'Text 1', 3],
  ['category', CATEGORY, categoryAs('Sales', 12), 'name', 'Sales', 2],
] as const)(
  'asks once before a restored %s replaces unsaved edits',
  async (kind, path, restored, member, restoredText, latest) => {
    const answers = { [`POST ${path}/versions/101/restore`]: restored }
    const { page, restores } = await openVersions({ kind, answers })
    const change = <Open extends { form: object }>(open: Open) => ({
      ...open,
      form: { ...open.form, [member]: 'Typed' },
    })
    act(() => holdTurn(page).changeOpen(kind, change))
    const answerQuestion = async (name: string) => {
      await press('이 버전으로 복원')
      const question = await screen.findByRole('alertdialog')
      fireEvent.click(within(question).getByRole('button', { name }))
      await waitFor(() => expect(screen.queryByRole('alertdialog')).toBeNull())
    }

    await press(/^v1/, '선택 버전 복원')
    await answerQuestion('취소')
    expect(restores()).toEqual([])
    expect(page.read().open).toMatchObject({ form: { [member]: 'Typed' } })

    await answerQuestion('이동')
    await waitFor(() => expect(screen.queryByRole('dialog')).toBeNull())
    expect(restores()).toEqual([`101/restore?expectedLatestVersionNumber=${latest}`])
    expect(page.read()).toMatchObject({
      open: { form: { [member]: restoredText } },
      message: { text: 'v1 버전으로 복원했습니다.' },
    })
  },
)

it("shows a colleague's newer version after a refused restore, which can then be repeated", async () => {
  const call = `POST ${DOCUMENT}/versions/101/restore`
  const answers = { [call]: refusal(409, 'Newer', 'VERSION_CONFLICT') }
  const { backend, restores } = await openVersions({ answers })
  await press(/^v1/, '선택 버전 복원')
  backend.answers[`GET ${DOCUMENT}/versions`] = [aVersion(4), ...VERSIONS]
  await press('이 버전으로 복원')
  await screen.findByText('Newer')
  await screen.findByRole('button', { name: /^v4/ })

  backend.answers[call] = documentAs('Text 1')
  await press('이 버전으로 복원')
  await waitFor(() => expect(restores().map((address) => address.at(-1))).toEqual(['3', '4']))
})

it('names what changed in a category, and how far a restore reaches', async () => {
  const impact = {
    descendantCategoryCount: 1,
    documentCount: 9,
    publishedDocumentCount: 4,
    directShareCount: 2,
    publicLinkCount: 3,
  }
  await openVersions({ kind: 'category', answers: { [`GET ${CATEGORY}/impact`]: impact } })
  await screen.findByText('이름 · 상위 카테고리 · 공통 헤더 · 안내문 변경')
  expect(marks()).toEqual(['Sales', 'Orders', '카테고리 #12', '최상위'])
  expect(screen.getAllByText('Read me')).toHaveLength(2)

  await press(/^v1/, '선택 버전 복원')
  const figures = await screen.findAllByRole('definition')
  expect(figures.map((figure) => figure.textContent)).toEqual(['1개', '9건', '4건', '5건'])

  await press(/^v2/)
  expect(screen.getByText('복원 영향도').closest('[inert]')).not.toBeNull()
})
