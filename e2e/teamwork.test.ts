import type { Page } from 'playwright-core'
import { expect } from 'vitest'
import type { DocumentDraftDetail } from '../contract/api/drafts.ts'
import type { Workspace, WorkspaceMember } from '../contract/api/workspaces.ts'
import { call } from './support/api.ts'
import type { Backend } from './support/backend.ts'
import { test } from './support/test.ts'

const PASSWORD = 'correct-horse-1'

async function signUpByForm(
  backend: Backend,
  page: Page,
  username: string,
  name: string,
): Promise<void> {
  await page.getByRole('button', { name: '회원가입' }).click()
  await page.getByLabel('이름', { exact: true }).fill(name)
  await page.getByLabel('이메일', { exact: true }).fill(username)
  await page.getByRole('button', { name: '인증 코드 보내기' }).click()
  await page.getByText('인증 코드를 보냈습니다.').waitFor()
  const code = /\b\d{6}\b/.exec(backend.mailsTo(username).at(-1)?.text ?? '')?.[0] ?? ''
  await page.getByLabel('이메일 인증 코드').fill(code)
  await page.getByLabel('비밀번호', { exact: true }).fill(PASSWORD)
  await page.getByLabel('비밀번호 확인').fill(PASSWORD)
  await page.getByLabel('개인 워크스페이스 이름').fill(`${name}의 문서`)
  await page.getByRole('checkbox').nth(0).check()
  await page.getByRole('checkbox').nth(1).check()
  await page.getByRole('button', { name: '무료로 가입하기' }).click()
  await page.locator('.app-switcher-trigger').getByText(`${name}의 문서`).waitFor()
}

const menusOf = (page: Page) => page.locator('#workspace-navigation')

test('two people meet in a team', async ({ backend, openDesktop }) => {
  const [first, second] = await Promise.all([openDesktop(), openDesktop()])
  const [admin, colleague] = [first.page, second.page]
  await Promise.all([
    signUpByForm(backend, admin, 'seoyun@team.example', '한서윤'),
    signUpByForm(backend, colleague, 'doyun@team.example', '김도윤'),
  ])

  await admin.getByRole('button', { name: '새 공간' }).click()
  await admin.getByLabel('워크스페이스 이름').fill('파트너 API 운영팀')
  await admin.getByRole('button', { name: '워크스페이스 만들기' }).click()
  await admin.getByRole('button', { name: '현재 팀에 초대' }).click()
  await admin.getByLabel('초대 이메일').fill('DOYUN@team.example')
  await admin.getByRole('button', { name: '초대 보내기' }).click()

  // The invitation arrives while the colleague looks on.
  const inbox = colleague.getByTitle('워크스페이스 초대함')
  await inbox.getByText('1', { exact: true }).waitFor()
  await inbox.click()
  await colleague.getByRole('button', { name: '수락', exact: true }).click()
  await colleague.locator('.app-switcher-trigger').getByText('파트너 API 운영팀').waitFor()
  await menusOf(colleague).getByRole('button', { name: '변경안' }).waitFor()
  expect(await menusOf(colleague).getByRole('button', { name: '변경 검토' }).count()).toBe(0)

  const workspaces = await call<Workspace[]>(admin, 'GET', '/api/workspaces')
  const team = `/api/workspaces/${workspaces.find(({ scope }) => scope === 'TEAM')?.id}`
  const members = await call<WorkspaceMember[]>(admin, 'GET', `${team}/members`)
  const member = members.find(({ username }) => username === 'doyun@team.example')
  await call(admin, 'PUT', `${team}/members/${member?.id}/role`, { role: 'EDITOR' })
  await menusOf(colleague).getByRole('button', { name: '변경 검토' }).waitFor()

  // An approved draft is news for its author. The operating system shows nothing, so the window does.
  const draft = await call<DocumentDraftDetail>(colleague, 'POST', `${team}/drafts/new`)
  await call(colleague, 'POST', `/api/drafts/${draft.id}/request-review`, { comment: '확인 부탁' })
  second.tell({ kind: 'refuse-notifications', value: '' })
  // It goes by itself, so it is awaited from before its occasion.
  await Promise.all([
    colleague.getByRole('alert').getByText(draft.title).waitFor(),
    call(admin, 'POST', `/api/drafts/${draft.id}/merge`),
  ])
  const notifications = colleague.getByTitle('알림함')
  await notifications.getByText('1', { exact: true }).waitFor()
  await notifications.click()
  await colleague.getByRole('dialog').getByRole('button', { name: draft.title }).click()
  await colleague.locator('.app-recent-work').getByText(draft.title).waitFor()

  await second.quit()
  const restarted = await openDesktop({ profile: second.profile })
  await restarted.page.locator('.app-switcher-trigger').getByText('파트너 API 운영팀').waitFor()
  await restarted.page.getByRole('button', { name: '로그아웃' }).click()
  await restarted.page.getByLabel('이메일', { exact: true }).fill('doyun@team.example')
  await restarted.page.getByLabel('비밀번호', { exact: true }).fill(PASSWORD)
  await restarted.page.getByRole('button', { name: '로그인', exact: true }).click()
  await restarted.page.locator('.app-recent-work').getByText(draft.title).waitFor()
})
