/*
 * Keeps track of the AI tasks that pages start, from the raw request to the result. A request is
 * checked, entered in a map under its id and run once access to its workspace is granted; its
 * entry goes when the result settles. Cancelling only aborts the controller held in that map, and
 * the runner does the actual ending. The access check, source lookup and runner are passed in,
 * which lets tests replace them.
 */
import type { WebContents } from 'electron'
import type { LocalAiChatResult, LocalAiImportResult } from '../../../contract/ai.ts'
import { getNativeLanguage, nativeText } from '../../texts.ts'
import { sendToPage } from '../../windows/knownWindows.ts'
import type { AccessOptions } from './access.ts'
import type { RunnerTask } from './prompt.ts'
import type { RunnerOptions } from './run.ts'

/**
 * Eight to eighty letters, digits, `_` or `-`: `task-0001` has nine and passes.
 */
const TASK_ID = /^[\w-]{8,80}$/

type Result = LocalAiImportResult | LocalAiChatResult

interface LocalAiTaskOptions {
  readonly apiBaseUrl: string
  readonly fetch: AccessOptions['fetch']
  readonly findAiSource: (id: unknown) => string
  readonly requireAccess: (workspaceId: unknown, options: AccessOptions) => Promise<void>
  readonly run: (task: RunnerTask, options: RunnerOptions) => Promise<Result>
}

interface ActiveTask {
  /**
   * The `id` of the page's `WebContents`, compared when a page asks to cancel.
   */
  readonly owner: number
  readonly controller: AbortController
  /**
   * Settles no earlier than the runner does, so waiting for it includes the runner's own cleaning
   * up.
   */
  readonly result: Promise<Result>
}

/** The page's request, unchecked. */
type Payload = Readonly<Record<string, unknown>>

export type LocalAiTasks = ReturnType<typeof createLocalAiTasks>

/** Runs AI tasks for pages. Each belongs to the page that started it and ends with it. */
export function createLocalAiTasks(options: LocalAiTaskOptions) {
  const { apiBaseUrl, fetch, findAiSource, requireAccess, run } = options
  const active = new Map<string, ActiveTask>()
  return { runTask, cancelTask, cancelOwner, endAll }

  async function runTask(payload: unknown, page: WebContents): Promise<Result> {
    if (typeof payload !== 'object' || payload === null || Array.isArray(payload)) {
      throw new Error(nativeText('AI 작업 요청이 올바르지 않습니다.'))
    }
    const request = payload as Payload
    const { taskId } = request
    if (typeof taskId !== 'string' || !TASK_ID.test(taskId)) {
      throw new Error(nativeText('AI 작업 식별자가 올바르지 않습니다.'))
    }
    // Nothing is awaited between this check and `active.set`, so two requests with one id can't
    // both pass.
    if (active.has(taskId)) throw new Error(nativeText('이미 실행 중인 AI 작업입니다.'))

    const controller = new AbortController()
    const { signal } = controller
    const onProgress: RunnerOptions['onProgress'] = ({ phase }) => {
      // Drops progress that arrives while a cancelled tool is still ending.
      if (!signal.aborted) sendToPage(page, 'quorvane:local-ai-task-progress', { taskId, phase })
    }
    // The request is read only after access is granted, so no attached folder is looked up for a
    // refused workspace. The signal is shared, so a cancel reaches the access check as well as the
    // runner.
    const result = requireAccess(request.workspaceId, { apiBaseUrl, fetch, signal }).then(() => {
      const task = readTask(request)
      return run(task, task.mode === 'workspace-chat' ? { signal } : { signal, onProgress })
    })
    active.set(taskId, { owner: page.id, controller, result })
    // Runs after failures too. A cancelled task keeps its id until it has ended, so the id can't
    // be reused at once.
    return result.finally(() => active.delete(taskId))
  }

  // Picks the fields of the given mode and leaves the rest behind. Apart from the mode and the
  // instruction, values pass on unchecked; the runner checks `provider` itself. A source arrives
  // as an id and leaves as a path.
  function readTask(request: Payload): RunnerTask {
    const { mode, provider, additionalInstruction, message, context, history, gitSource } = request
    const language = getNativeLanguage()
    switch (mode) {
      case 'source-import':
        return {
          mode,
          language,
          provider,
          sourcePath: findAiSource(request.sourceId),
          additionalInstruction:
            typeof additionalInstruction === 'string' ? additionalInstruction : '',
        }
      case 'workspace-chat':
        return { mode, language, provider, message, context, history }
      case 'git-import':
        return { mode, language, provider, gitSource }
      default:
        throw new Error(nativeText('지원하지 않는 AI 작업입니다.'))
    }
  }

  function cancelTask(taskId: unknown, owner: number): boolean {
    const task = typeof taskId === 'string' ? active.get(taskId) : undefined
    // An unknown task has no owner, so it gives the same `false` as a task of another page.
    if (task?.owner !== owner) return false
    task.controller.abort()
    return true
  }

  function cancelOwner(owner: number): void {
    for (const task of active.values()) {
      if (task.owner === owner) task.controller.abort()
    }
  }

  /** Answers when every tool has ended and its folder is gone. */
  async function endAll(): Promise<void> {
    // A copy, since entries leave the map while the tasks end.
    const tasks = [...active.values()]
    for (const { controller } of tasks) controller.abort()
    // Aborted tasks usually reject, and `Promise.all` would stop waiting at the first of them.
    await Promise.allSettled(tasks.map(({ result }) => result))
  }
}
