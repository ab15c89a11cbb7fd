import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBrowser } from './browser.ts'
import type { Answer, Question } from './page/messages.ts'

/**
 * Shows the question that arrives as input and prints the answer. It is a program and has a browser of
 * its own because the host, which serves all other windows, may stand still until then.
 */

const EMPTY_PAGE = 'data:text/html,'

const question = JSON.parse(readFileSync(0, 'utf8')) as Question
const profile = mkdtempSync(join(tmpdir(), 'quorvane-question-'))
const browser = await startBrowser(profile, [])
process.stdout.write(JSON.stringify(await ask()))
await browser.close()
rmSync(profile, { recursive: true, force: true, maxRetries: 20 })

async function ask(): Promise<Answer> {
  await browser.openWindow(EMPTY_PAGE, {
    width: 480,
    height: question.path === undefined ? 230 : 270,
  })
  const { send } = browser.devtools.browser
  const { targetInfos } = await send('Target.getTargets')
  const target = targetInfos.find(({ url }) => url.startsWith(EMPTY_PAGE))
  if (!target) throw new Error('The question has no window')
  const { targetId } = target
  const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true })
  const page = browser.devtools.session(sessionId)
  const script = readFileSync(new URL('questionPage.js', import.meta.url), 'utf8')
  try {
    const { result } = await page.send('Runtime.evaluate', {
      expression: `${script}\nquestionPage.ask(${JSON.stringify(question)})`,
      awaitPromise: true,
      returnByValue: true,
    })
    return result.value as Answer
  } catch {
    // The user has closed the window.
    return { button: question.cancelId }
  }
}
