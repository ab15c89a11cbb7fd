import { spawn, spawnSync } from 'node:child_process'
import { fileURLToPath } from 'node:url'
import type { MessageBoxOptions } from 'electron'
import { isObserved, nextAnswer, report } from './observer.ts'
import type { Answer, Question } from './page/messages.ts'

const program = fileURLToPath(new URL('questionProgram.js', import.meta.url))
/** Windows would open one beside the question, and closing it would cancel that. */
const WITHOUT_CONSOLE = { windowsHide: true }

/** Asks in a window of its own, and lets the host wait. */
export function askNow(options: MessageBoxOptions): Answer {
  const question = toQuestion(options)
  if (isObserved) return answerOfTest(question)
  const { stdout } = spawnSync(process.execPath, [program], {
    input: JSON.stringify(question),
    encoding: 'utf8',
    stdio: ['pipe', 'pipe', 'ignore'],
    ...WITHOUT_CONSOLE,
  })
  return readAnswer(stdout, question)
}

/** Asks in a window of its own, while the host goes on. With `path`, the user also names a folder. */
export async function ask(options: MessageBoxOptions, path?: string): Promise<Answer> {
  const question = { ...toQuestion(options), path }
  if (isObserved) return answerOfTest(question)
  const asking = spawn(process.execPath, [program], {
    stdio: ['pipe', 'pipe', 'ignore'],
    ...WITHOUT_CONSOLE,
  })
  asking.stdin.end(JSON.stringify(question))
  let output = ''
  for await (const chunk of asking.stdout.setEncoding('utf8')) output += chunk
  return readAnswer(output, question)
}

function toQuestion({ title = '', message, detail = '', ...more }: MessageBoxOptions): Question {
  const { buttons = [], defaultId = 0, cancelId = 0 } = more
  return {
    title,
    message,
    detail,
    buttons: buttons.length > 0 ? buttons : ['OK'],
    defaultId,
    cancelId,
  }
}

function answerOfTest({ title, message, path, defaultId, cancelId }: Question): Answer {
  report({ kind: path === undefined ? 'question' : 'folder', title, message })
  const answer = nextAnswer()
  if (typeof answer === 'string') return { button: defaultId, path: answer }
  return { button: answer ?? cancelId }
}

/** A question that could not be shown counts as cancelled. */
function readAnswer(output: string, { cancelId }: Question): Answer {
  return output ? (JSON.parse(output) as Answer) : { button: cancelId }
}
