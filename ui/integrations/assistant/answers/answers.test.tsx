import { renderToStaticMarkup } from 'react-dom/server'
import { expect, it } from 'vitest'
import type { AiChangeProposal, AiChatTurn } from '../../../../contract/ai.ts'
import type { Workspace } from '../../../../contract/api/workspaces.ts'
import { setAppLanguage } from '../../../core/language/languageStore.ts'
import { aWorkspace } from '../../../core/testing/records.ts'
import { aVersion } from '../../../editors/sheet/sampleVersions.ts'
import { MiniMarkdown } from '../chat/MiniMarkdown.tsx'
import { buildVersionTimeline } from '../evidence/timeline.ts'
import { aProposal, aShortcut } from '../testing.ts'
import { isCreateApiDocumentRequest, requestedDocumentTitle } from './createRequest.ts'
import { buildLocalHowToAnswer } from './localAnswers.ts'
import { describeProposal, withinRights } from './proposals.ts'
import { guessShortcuts, resolveShortcuts } from './shortcuts.ts'

it.each([
  ['새 API 문서 만들어줘', true],
  ['새로운 명세 어디서 해?', true],
  ['AI 말고 직접 API 문서 만들래', true],
  ['코드 없이 문서를 새로 작성할래', true],
  ['"코드 삭제"라는 제목으로 문서 만들어줘', true],
  ['How do I create a document?', true],
  ['write the docs manually, not from code', true],
  ['새 API 문서가 안 만들어져요', false],
  ['코드 분석으로 API 문서 만들어줘', false],
  ['일반 문서 만들어줘', false],
  ['create an API document from the git repository', false],
  ['add a document to the category', false],
  ['which document did Anna create', false],
  ['Add a description to the Orders document', false],
  ['Did anybody make changes to the document?', false],
  ['Make this document shorter', false],
  ['문서 작성은 어떻게 해?', true],
  ['API 문서 작성법 알려줘', true],
  ['문서 추가를 어떻게 해?', true],
  ['How do I create API documentation?', true],
  ['이 문서 작성자 누구야?', false],
  ['문서 추가 설명 부탁해', false],
  ['이번 주에 문서 작성했어?', false],
])('"%s" asks for a new document: %s', (message, expected) => {
  expect(isCreateApiDocumentRequest(message)).toBe(expected)
})

it.each([
  ['‘**주문** <조회>’ 이라는 이름으로', '주문 조회'],
  ['결제취소라는 제목', '결제취소'],
  ['제목은 주문조회로 해줘', '주문조회'],
  ['이름: order-list', 'order-list'],
  ['문서 만들어줘', ''],
])('reads the title in "%s"', (message, title) => {
  expect(requestedDocumentTitle(message)).toBe(title)
})

const howTo = (message: string, scope: 'TEAM' | 'PERSONAL', history: AiChatTurn[] = []) =>
  buildLocalHowToAnswer(message, history, {
    workspace: aWorkspace(1, { scope }),
    availableMenus: ['docs'],
  })?.content

it('takes a title as the sequel of a request for a document, and of nothing else', () => {
  const after = (content: string) =>
    howTo('제목은 주문조회로 해줘', 'PERSONAL', [{ role: 'user', content }])
  expect(after('문서 만들어줘')).toMatch(/상단의 \*\*문서 제목\*\*에 ‘주문조회’.*\n6\. [^\n]*$/)
  expect(after('어제 뭐가 바뀌었어?')).toBeUndefined()
})

it('explains the way through a draft in English, with the names that the buttons have', async () => {
  await setAppLanguage('en')
  const answer = howTo('create a new API document', 'TEAM')
  await setAppLanguage('ko')
  expect(answer).toMatch(/\*\*Create new\*\*.*in the new draft.*\n\nIn team workspaces/s)
  expect(answer).not.toMatch(/[가-힣]/)
})

it.each<[Partial<AiChangeProposal>, string]>([
  [{ documentId: 99 }, '‘선택한 문서’ 수정'],
  [{ documentId: null, categoryId: 5 }, '‘수정 대상 문서’ 수정'],
  [{ changeCategory: true, description: '' }, '‘주문’ 수정 · 카테고리: 미분류 · 설명: -'],
  [
    {
      title: '새',
      method: 'PUT',
      endpoint: '/x',
      description: '글',
      changeCategory: true,
      categoryId: 5,
    },
    '‘주문’ 수정 · 제목: 새 · PUT · /x · 카테고리: 결제 · 설명: 글',
  ],
  [
    { type: 'CREATE_CATEGORY', categoryName: '환불', parentCategoryId: 5 },
    '카테고리 생성 · 환불 · 상위 카테고리: 결제',
  ],
])('shows all that %j would change', (values, line) => {
  const names = { documents: new Map([[12, '주문']]), categories: new Map([[5, '결제']]) }
  expect(describeProposal(aProposal(values), names)).toBe(line)
})

const MOVE = { changeCategory: true, categoryId: 5 }
const CATEGORY = { type: 'CREATE_CATEGORY', categoryName: '결제' } as const
it.each<[string, Partial<Workspace>, Partial<AiChangeProposal>, Partial<AiChangeProposal> | null]>([
  ['a move in a personal workspace', { scope: 'PERSONAL' }, MOVE, MOVE],
  ['no move in a team', {}, MOVE, null],
  ['what comes with a move', {}, { ...MOVE, title: '주문' }, { title: '주문' }],
  ['a category to administrators', {}, CATEGORY, CATEGORY],
  ['no category to editors', { currentUserRole: 'EDITOR' }, CATEGORY, null],
])('offers %s', (_, workspace, proposed, offered) => {
  const result = withinRights(aProposal(proposed), aWorkspace(1, workspace))
  expect(result).toEqual(offered && aProposal(offered))
})

const V2 = aVersion(2)
const VIEW_V2 = '‘주문 조회’ v2 버전 보기'
const toDashboard = aShortcut('dashboard')
it.each([
  ['a closed menu gives way to a guess', '', [aShortcut('settings')], ['‘주문 조회’ 열기']],
  ['an unknown document', '', [aShortcut('docs', { documentId: 9 })], ['API 문서 열기']],
  ['an unknown version', 'v7', [aShortcut('docs', { versionId: 999 })], ['‘주문 조회’ 열기']],
  ['a version comes once', 'v2', [aShortcut('docs', { versionId: V2.id })], [VIEW_V2]],
  [
    'a named version goes first',
    'V2에서 빠졌습니다',
    [aShortcut('dashboard', { label: ' 보기 ' }), toDashboard, toDashboard],
    [VIEW_V2, '보기', '대시보드 열기'],
  ],
])('checks shortcuts: %s', (_, message, shortcuts, labels) => {
  const title = '주문 조회'
  const versions = buildVersionTimeline([V2], [])
  const resolved = resolveShortcuts(
    { message, shortcuts },
    {
      question: '주문 조회 문서 어디 있어?',
      asked: { id: 12, title },
      availableMenus: ['docs', 'dashboard'],
      documents: [{ id: 12, title }],
      evidence: [
        { documentId: 12, title, versions, current: null, historyComplete: true, limitations: [] },
      ],
    },
  )
  expect(resolved.map(({ label }) => label)).toEqual(labels)
})

it.each([
  ['Which digits are new in the latest document?', 'docs'],
  ['Is it in GitHub?', 'git-integration'],
  ['Why did my tests fail?', 'endpoint-test'],
] as const)('guesses where "%s" leads', (question, target) => {
  const menus = ['docs', 'git-integration', 'endpoint-test'] as const
  expect(guessShortcuts(question, menus, null)).toMatchObject([{ target }])
})

it.each([
  [
    '1) a\r\n3. b\n- c\n\n* d',
    '<ol><li>a</li><li>b</li></ol><ul><li>c</li></ul><ul><li>d</li></ul>',
  ],
  ['# a\n### b\n c \nd\n\n#### e', '<h4>a</h4><h4>b</h4><p>c d</p><p>#### e</p>'],
  ['**a** `<b>` ** ` [x](y)', '<p><strong>a</strong> <code>&lt;b&gt;</code> ** ` [x](y)</p>'],
])('draws %j', (content, html) => {
  expect(renderToStaticMarkup(<MiniMarkdown content={content} />)).toBe(html)
})
