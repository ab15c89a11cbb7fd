import { describe, expect, it } from 'vitest'
import type { Place } from '../../core/screens/place.tsx'
import type { RecentWorkKind, RecentWorkReport } from '../../core/screens/recentWork.ts'
import { aWorkspace } from '../../core/testing/records.ts'
import {
  changePage,
  closeTab,
  NO_PLACES,
  openLinked,
  openMenu,
  openTarget,
  type Places,
  placeOnScreen,
  report,
  shownOnScreen,
  tabsOf,
} from './places.ts'
import { idsDeletedWith, idsLostWithRole, nextAfterLoss, takeAway } from './takingAway.ts'

let clock = 0

/** A target by its letter: documents are small, drafts of them capital, `published-…` in their menu. */
function target(name: string, kind: RecentWorkKind = 'document'): RecentWorkReport {
  const id = name.charCodeAt(0)
  const isDraft = kind === 'document-draft'
  return {
    menu: kind === 'published-document' ? 'shared' : isDraft ? 'drafts' : 'docs',
    kind,
    label: name,
    targetKey: `${kind}:${id}`,
    restore: isDraft ? { documentDraftId: id } : { documentId: id },
    ...(isDraft && { sourceDocumentId: id }),
  }
}

type Step = (places: Places) => Places

const tell = (what: RecentWorkReport | null) => (places: Places) =>
  report(places, placeOnScreen(places, what?.menu ?? 'docs') as Place, what, ++clock)
/** The user chooses it inside the page that is open. */
const inTree = (name: string): Step => tell(target(name))
const byTab = (what: RecentWorkReport) => (places: Places) =>
  tell(what)(openTarget(places, what, ++clock))
const tab = (name: string): Step => byTab(target(name))
const type =
  (isUnsaved = true) =>
  (places: Places) =>
    changePage(places, places.topPage as Place, { isUnsaved })
const close =
  (name: string): Step =>
  (places) =>
    closeTab(places, tabsOf(places).find(({ label }) => label === name)?.id ?? '')

const play = (...steps: readonly Step[]) =>
  steps.reduce((places, step) => step(places), openMenu(NO_PLACES, 'docs'))
const marked = (places: Places) => shownOnScreen(places, 'docs')?.label ?? null
const tabs = (places: Places) =>
  tabsOf(places)
    .map(({ label }) => label)
    .join('')

describe('the marked tab', () => {
  it.each<[string, string | null, string, readonly Step[]]>([
    [
      'the document shown, however the user came to it',
      'a',
      'ab',
      [inTree('a'), tab('a'), inTree('b'), inTree('a')],
    ],
    [
      'nothing once that is closed',
      null,
      'b',
      [inTree('a'), tab('a'), inTree('b'), inTree('a'), close('a')],
    ],
    ['a target from its opening on', 'a', 'a', [(places) => openTarget(places, target('a'))]],
    ['nothing when the page could not open it', null, 'a', [tab('a'), tell(null)]],
    [
      'a target that five pinned tabs keep off the list',
      'f',
      'abcde',
      [
        ...['e', 'd', 'c', 'b', 'a'].map(tab),
        (places) => ({ ...places, items: places.items.map((item) => ({ ...item, pinned: true })) }),
        inTree('f'),
      ],
    ],
  ])('is %s', (_, expected, expectedTabs, steps) => {
    const places = play(...steps)
    expect([marked(places), tabs(places)]).toEqual([expected, expectedTabs])
  })
})

describe('the tabs', () => {
  it.each<[string, string, readonly Step[]]>([
    ['put what is chosen first', 'acb', [tab('b'), tab('c'), inTree('a')]],
    ['stay in order when one of them is pressed', 'cba', [...['a', 'b', 'c'].map(tab), tab('a')]],
    [
      'put the target of a link first',
      'acb',
      [...['a', 'b', 'c'].map(tab), (places) => openLinked(places, target('a'), ++clock)],
    ],
    [
      'lead back to unsaved text that the list has dropped',
      'gfedcb',
      [tab('b'), type(), ...['c', 'd', 'e', 'f', 'g'].map(tab)],
    ],
  ])('%s', (_, expected, steps) => expect(tabs(play(...steps))).toBe(expected))

  it('take a new title, and keep the version that a link has named', () => {
    const link = { ...target('a'), restore: { documentId: 97, documentVersionId: 4 } }
    const places = play(byTab(link), tell({ ...target('a'), label: 'renamed' }))
    expect(places.items).toMatchObject([{ label: 'renamed', restore: { documentVersionId: 4 } }])
  })
})

describe('the pages', () => {
  const pagesOf = ({ pages, shown }: Places) =>
    pages.map(({ id }) => shown[id]?.label ?? '-').join('')

  it.each<[string, string, readonly Step[]]>([
    ['are one for each tab that was pressed', 'abcde', ['a', 'b', 'c', 'd', 'e'].map(tab)],
    [
      'go with their tab, unless something in them is unsaved',
      'acdefg',
      [tab('a'), type(), tab('b'), ...['c', 'd', 'e', 'f', 'g'].map(tab)],
    ],
    [
      'are not kept twice for one document',
      'ba',
      [tab('a'), inTree('b'), tab('a'), inTree('b'), tab('a'), inTree('a'), tab('b')],
    ],
  ])('%s', (_, expected, steps) => expect(pagesOf(play(...steps))).toBe(expected))

  it.each<[string, string, object | null]>([
    ['asks a page without edits again: it may have lost its target', 'a', { documentId: 97 }],
    ['leaves unsaved text as it is', 'b', null],
  ])('a tab %s', (_, name, restore) => {
    const places = openTarget(play(tab('a'), tab('b'), type(), tab('c')), target(name))
    expect([marked(places), places.request?.restore ?? null]).toEqual([name, restore])
  })

  it.each<[string, string, (places: Places) => Places['topPage']]>([
    ['keep unsaved text when the other list opens unasked', 'x-', () => null],
    ['lose what the user gives up for the other list', 'x', ({ topPage }) => topPage],
  ])('%s', (_, expected, givenUp) => {
    const before = play(byTab(target('x', 'document-draft')), type())
    expect(pagesOf(openMenu(before, 'docs', givenUp(before)))).toBe(expected)
  })

  it('bring unsaved text back with its list', () => {
    const draft = target('x', 'document-draft')
    const before = play(byTab(draft), type(), tab('a'))
    expect([marked(before), marked(openMenu(before, 'drafts'))]).toEqual(['a', 'x'])
  })

  it('never take the name of an earlier one', () => {
    const [first] = play(tab('a')).pages
    const [second] = play(tab('a'), close('a'), tab('a')).pages
    expect(second?.id).not.toBe(first?.id)
  })
})

describe('what is taken away', () => {
  const draft = target('x', 'document-draft')
  const published = target('x', 'published-document')
  const document = target('x')

  it.each<
    [string, RecentWorkReport, boolean, 'deleted' | 'refused' | 'role', boolean, string, string]
  >([
    // shown, unsaved, why, by the user; what is left on screen, tabs
    ['a deleted document goes', document, false, 'deleted', false, '', 'a'],
    ['its unsaved text stays', document, true, 'deleted', false, 'x', 'xa'],
    ['the text of its draft stays, saved or not', draft, false, 'deleted', false, 'x', 'xa'],
    [
      'a document that the user deletes goes with its text',
      document,
      true,
      'deleted',
      true,
      '',
      'a',
    ],
    ['a page that deletes its draft moves on', draft, false, 'deleted', true, 'x', 'a'],
    ['a draft of others goes with the right to it', draft, false, 'refused', false, '', 'a'],
    ['what was typed in it stays', draft, true, 'refused', false, 'x', 'xa'],
    ['a saved draft goes with the role', draft, false, 'role', false, '', 'a'],
    [
      'a screen beside the documents stays, with nothing chosen',
      published,
      false,
      'deleted',
      false,
      '',
      'a',
    ],
  ])('%s', (_, shown, isUnsaved, why, isOwn, left, leftTabs) => {
    const before = play(tab('a'), byTab(shown), type(isUnsaved))
    const ids = before.items.filter(({ label }) => label === 'x').map(({ id }) => id)
    const places = takeAway(before, { ids, why, isOwn }, placeOnScreen(before, shown.menu))
    const onScreen = shownOnScreen(places, shown.menu)?.label ?? ''
    expect([onScreen, tabs(places)]).toEqual([left, leftTabs])
    expect(nextAfterLoss(places, aWorkspace(1))?.label).toBe(leftTabs[0])
  })

  it('is a draft that nobody has read yet, too', () => {
    const before = openTarget(play(tab('a')), draft)
    const ids = [before.items[0]?.id ?? '']
    expect(tabs(takeAway(before, { ids, why: 'deleted', isOwn: false }, before.topPage))).toBe('a')
  })

  it('is all that hangs on a deleted document, but not a draft that lies in a deleted category', () => {
    const before = play(
      tab('a'),
      byTab(target('a', 'document-draft')),
      tab('b'),
      byTab({
        ...draft,
        sourceDocumentId: null,
        restore: { documentDraftId: 1, categoryId: 5 },
      }),
    )
    const deletion = { workspaceId: 1, deletedCategoryIds: [5], deletedDocumentIds: [97] }
    expect([...new Set(idsDeletedWith(before, deletion))].sort()).toEqual([
      'docs:document:document:97',
      'drafts:document-draft:document-draft:97',
    ])
  })

  it('is only what is open when a role loses its menu, and only once it is saved', () => {
    const viewer = aWorkspace(1, { currentUserRole: 'VIEWER', canAccessDrafts: false })
    const typing = play(tab('a'), byTab(draft), type())
    expect(idsLostWithRole(typing, viewer)).toEqual([])
    expect(idsLostWithRole(type(false)(typing), viewer)).toHaveLength(1)
    expect(idsLostWithRole({ ...typing, shown: {} }, viewer)).toEqual([])
  })
})
