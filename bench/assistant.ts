// How long the window stands still while the assistant prepares a question about 5,000 documents.
import type { Page } from 'playwright-core'
import type { CurrentUser } from '../contract/api/account.ts'
import type { DocumentDetail } from '../contract/api/documents.ts'
import { call } from '../e2e/support/api.ts'
import { openAssistant } from '../e2e/support/assistant.ts'
import { startBackend } from '../e2e/support/backend.ts'
import { startDesktop } from '../e2e/support/desktop.ts'
import { signIn } from '../e2e/support/users.ts'
import { changeFolder, PASSWORD, seed } from './backend/seed.ts'

const CHANGE = 'Now also answers 409.'
const backend = await startBackend()
const [workspace] = await seed(backend.dataFolder, 1, 1, 5_000)
if (!workspace) throw new Error('Nothing was seeded')
const logo = `data:image/png;base64,${'A'.repeat(200_000)}`
await changeFolder(
  backend.dataFolder,
  ({ database }) => database.run`UPDATE workspaces SET branding_logo = ${logo}`,
)
const { page, aiTools, end } = await startDesktop(backend.url)
try {
  await signIn(page, { username: workspace.usernames[0] ?? '', password: PASSWORD })
  const path = `/api/documents/${workspace.documentIds.at(-1)}`
  const document = await call<DocumentDetail>(page, 'GET', path)
  await call(page, 'PUT', path, {
    document: { ...document, description: CHANGE, expectedLatestVersionNumber: 1 },
  })
  const message = `문서 ID ${document.id}: v2`
  aiTools.plan('codex', { answer: { message, actions: [], shortcuts: [], warnings: [] } })
  await openAssistant(page, (await call<CurrentUser>(page, 'GET', '/api/auth/me')).id)

  const question = `오늘 ${document.title} 문서에서 누가 무엇을 변경했어?`
  const questions = {
    'a question': question,
    'after 7,800 pasted characters': `${'create at Order.java:17 → '.repeat(300)}${question}`,
  }
  for (const [name, text] of Object.entries(questions)) {
    const pause = await longestPause(page, text)
    const prompt = aiTools.tasks().at(-1)?.prompt ?? ''
    if (
      !prompt.includes(`"title":"${document.title}"`) ||
      !prompt.includes(`"after":"${CHANGE}"`)
    ) {
      throw new Error('The prompt lacks the document or its last change')
    }
    console.log(`${name}: longest pause ${pause.toFixed(0)} ms (less than 50)`)
  }
} finally {
  await end()
  await backend.end()
}

/** From the press until the answer is drawn. */
async function longestPause(page: Page, question: string): Promise<number> {
  await page.locator('.ai-form textarea').fill(question)
  return await page.getByRole('button', { name: '메시지 보내기' }).evaluate(pressAndWatch)
}

async function pressAndWatch(button: HTMLElement) {
  await new Promise((resolve) => requestAnimationFrame(resolve))
  let longest = 0
  let last = performance.now()
  button.click()
  do {
    await new Promise((resolve) => setTimeout(resolve))
    longest = Math.max(longest, performance.now() - last)
    last = performance.now()
  } while (document.querySelector('.ai-thinking'))
  return longest
}
