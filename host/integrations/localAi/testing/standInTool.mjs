// Plays `codex` or `claude` as the plan in its home folder says, and notes each task there.
import { spawn } from 'node:child_process'
import { once } from 'node:events'
import { appendFileSync, readdirSync, readFileSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { text } from 'node:stream/consumers'

/**
 * The wrapper script passes the folder and the tool's name first; the caller's own arguments
 * follow.
 */
const [folder, tool, ...args] = process.argv.slice(2)
/**
 * Read at each start, so a new plan applies from the next call on.
 */
const plan = JSON.parse(readFileSync(join(folder, `${tool}.json`), 'utf8'))
/**
 * The handler is set before the empty line is printed, so that line tells the parent that SIGTERM
 * is already ignored.
 */
const NEVER_END = "process.on('SIGTERM', () => {}); setInterval(() => {}, 1000); console.log()"

if (args[0] === '--version') {
  console.log(plan.version ?? (tool === 'codex' ? 'codex-cli 0.164.0' : '2.1.3 (Claude Code)'))
} else if (args[1] === 'status') {
  // Both sign-in checks, `login status` and `auth status`, arrive here. The timer keeps a hanging
  // one alive.
  if (plan.signIn === 'hangs') setInterval(() => {}, 1000)
  process.exitCode = plan.signIn === 'missing' ? 1 : 0
} else if (args[0] === 'app') {
  note('')
} else if (plan.exits) {
  // The prompt is noted as empty because stdin is left unread.
  note('')
  process.stdout.write(plan.exits.stdout ?? '')
  process.stderr.write(plan.exits.stderr ?? '')
  process.exitCode = plan.exits.code
} else if (plan.hangs) {
  process.on('SIGTERM', () => {})
  const child = spawn(process.execPath, ['-e', NEVER_END])
  // Without this wait a test could see the note and cancel before the child ignores SIGTERM.
  await once(child.stdout, 'data')
  note(await text(process.stdin), child.pid)
  setInterval(() => {}, 1000)
} else {
  note(await text(process.stdin))
  const result = typeof plan.answer === 'string' ? plan.answer : JSON.stringify(plan.answer ?? {})
  if (tool === 'codex') writeFileSync(args[args.indexOf('--output-last-message') + 1], result)
  else console.log(JSON.stringify({ type: 'result', is_error: false, result }))
}

function note(prompt, ...children) {
  const task = {
    tool,
    args,
    prompt,
    environment: process.env,
    folder: process.cwd(),
    files: readdirSync('.'),
    processIds: [process.pid, ...children],
  }
  // JSON escapes line breaks, so each task stays on one line and the log can be split by lines.
  appendFileSync(join(folder, 'tasks.jsonl'), `${JSON.stringify(task)}\n`)
}
