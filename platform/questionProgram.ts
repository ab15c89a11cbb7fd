import { mkdtempSync, readFileSync, rmSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { startBrowser } from './browser.ts'
import type { Answer, Question } from './page/messages.ts'

/**
 * Shows the question that arrives as input and prints the answer. It is a program and has a browser of
 * its own because the host, which serves all other windows, may stand still until then.
 */

const question = JSON.parse(readFileSync(0, 'utf8')) as Question
const { ppid: host } = process
// Fails, and so ends this, when the host has been killed and nobody waits for the answer.
setInterval(() => process.kill(host, 0), 1000).unref()
const profile = mkdtempSync(join(tmpdir(), 'quorvane-question-'))
const browser = await startBrowser(profile, [])
process.stdout.write(JSON.stringify(await ask()))
await browser.close()
rmSync(profile, { recursive: true, force: true, maxRetries: 20 })

async function ask(): Promise<Answer> {
  const { send, on } = browser.devtools.browser
  const size = { width: 480, height: question.path === undefined ? 230 : 270 }
  await browser.openWindow(`data:text/html,${encodeURIComponent(toHtml(question))}`, size)
  const { targetInfos } = await send('Target.getTargets')
  // Its address may still be on the way.
  const own = targetInfos.find(({ type }) => type === 'page')
  if (!own) throw new Error('The question has no window')
  const { targetId } = own
  const { windowId } = await send('Browser.getWindowForTarget', { targetId })
  const { sessionId } = await send('Target.attachToTarget', { targetId, flatten: true })
  const page = browser.devtools.session(sessionId)
  const { result } = await page.send('Runtime.evaluate', {
    expression: '[screen.availWidth, screen.availHeight]',
    returnByValue: true,
  })
  const [width, height] = result.value as [number, number]
  const left = Math.round((width - size.width) / 2)
  const top = Math.round((height - size.height) / 3)
  await send('Browser.setWindowBounds', { windowId, bounds: { ...size, left, top } })
  return await new Promise((resolve) => {
    page.on('Runtime.bindingCalled', ({ payload }) => resolve(JSON.parse(payload)))
    on('Target.detachedFromTarget', () => resolve({ button: question.cancelId }))
    page.tell('Runtime.enable')
    page.tell('Runtime.addBinding', { name: 'answerQuestion' })
  })
}

function toHtml(content: Question): string {
  const script = readFileSync(new URL('questionPage.js', import.meta.url), 'utf8')
  const data = JSON.stringify(content).replaceAll('<', '\\u003c')
  return `<meta charset="utf-8"><body><script>${script}\nquestionPage.ask(${data})</script>`
}
