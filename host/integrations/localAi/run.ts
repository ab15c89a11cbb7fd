/*
 * Carries one AI task from request to validated answer by running a local command line tool. The
 * prompt goes in through stdin, the outcome is first checked for failure, and the text is then
 * parsed and validated as a chat or import result. Codex leaves its answer in a file, Claude in an
 * envelope on stdout, so the two are read differently. A temporary folder holds the schema and the
 * answer file for the length of the call.
 */
import { mkdtemp, readFile, rm, writeFile } from 'node:fs/promises'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import type {
  LocalAiChatResult,
  LocalAiImportResult,
  LocalAiTaskProgress,
} from '../../../contract/ai.ts'
import { nativeText } from '../../texts.ts'
import { type ProgramOutcome, runProgram } from '../program.ts'
import {
  claudeFailureOf,
  extractJson,
  normalizeClaudeOutput,
  validateChatResult,
  validateImportResult,
} from './answers.ts'
import { commandLineOf } from './commandLines.ts'
import { findLocalAiExecutable, thisComputer, toolEnvironment } from './locations.ts'
import { buildLocalAiPrompt, type RunnerTask, toClaudePrompt } from './prompt.ts'
import { requireProvider } from './providers.ts'
import { chatSchema, importSchema } from './schemas.ts'

/**
 * The message for a timeout names the ten minutes in words, so the two must change together.
 */
const TIMEOUT_MS = 10 * 60_000
const MAX_OUTPUT_BYTES = 12 * 1024 * 1024
const MAX_REASON_LENGTH = 600

export interface RunnerOptions {
  readonly signal: AbortSignal
  readonly onProgress?: (progress: Pick<LocalAiTaskProgress, 'phase'>) => void
}

/** Runs one task with the chosen tool. Nothing of it stays: no process, no folder, no log. */
export async function runLocalAiTask(
  task: RunnerTask,
  { signal, onProgress }: RunnerOptions,
  computer = thisComputer(),
): Promise<LocalAiImportResult | LocalAiChatResult> {
  const { id, name } = requireProvider(task.provider)
  // Checked before the folder is made and the tool is looked up, so a task cancelled early does no
  // work.
  if (signal.aborted) throw cancellation()
  if (task.mode === 'source-import') onProgress?.({ phase: 'checking-source' })
  const prompt = buildLocalAiPrompt(task)
  const executable = findLocalAiExecutable(id, computer)
  if (!executable) throw new Error(nativeText('{0} CLI를 찾지 못했습니다.', { 0: name }))

  const isChat = task.mode === 'workspace-chat'
  const isClaude = id === 'claude'
  // Each call gets a folder with a random ending, so tasks running side by side don't overwrite
  // each other's files.
  const folder = await mkdtemp(join(tmpdir(), 'quorvane-ai-'))
  const files = {
    schema: join(folder, 'response.schema.json'),
    answer: join(folder, 'answer.json'),
  }
  try {
    await writeFile(files.schema, JSON.stringify(isChat ? chatSchema : importSchema))
    onProgress?.({ phase: 'analyzing' })
    // A source import works in the user's folder, yet its schema and answer file stay in the
    // temporary one.
    const outcome = await runProgram(executable, commandLineOf(id, task.mode, files), {
      cwd: task.mode === 'source-import' ? task.sourcePath : folder,
      environment: toolEnvironment(executable, computer),
      input: isClaude ? toClaudePrompt(prompt) : prompt,
      timeoutMs: TIMEOUT_MS,
      maxOutputBytes: MAX_OUTPUT_BYTES,
      signal,
    })
    requireSuccess(outcome, isClaude)
    onProgress?.({ phase: 'validating' })
    // If Codex has left no readable answer file, its printed output is used instead.
    const answer = isClaude
      ? normalizeClaudeOutput(outcome.stdout)
      : await readFile(files.answer, 'utf8').catch(() => outcome.stdout)
    return (isChat ? validateChatResult : validateImportResult)(extractJson(answer))
  } finally {
    // A failed removal is ignored, as an error thrown here would replace the task's answer or its
    // real error.
    await rm(folder, { recursive: true, force: true, maxRetries: 3 }).catch(() => {})
  }
}

/**
 * Endings forced by a cancel or a limit come first, as each has its own message. `terminated` has
 * none and falls through with code 1 to the general failure.
 */
function requireSuccess({ ending, code, stdout, stderr }: ProgramOutcome, isClaude: boolean): void {
  if (ending === 'cancelled') throw cancellation()
  if (ending === 'timed-out') throw new Error(nativeText('AI 분석 시간이 10분을 초과했습니다.'))
  if (ending === 'too-large') throw new Error(nativeText('AI 응답이 허용 크기를 초과했습니다.'))
  const reported = isClaude ? claudeFailureOf(stdout) : null
  if (code === 0 && reported === null) return
  const output = reported || stderr.trim() || stdout
  // Takes the last four lines as one: five lines `1` to `5` become `2 3 4 5`. The limit applies
  // after joining and keeps the beginning.
  const reason = output.trim().split(/\r?\n/).slice(-4).join(' ').slice(0, MAX_REASON_LENGTH)
  throw new Error(
    reason
      ? nativeText('AI 작업을 완료하지 못했습니다: {0}', { 0: reason })
      : nativeText('AI 작업을 완료하지 못했습니다.'),
  )
}

/**
 * Bears the name of the platform's own abort errors, so a cancel can be told from a failure
 * whatever the language of the message.
 */
function cancellation(): Error {
  return Object.assign(new Error(nativeText('AI 분석을 취소했습니다.')), { name: 'AbortError' })
}
