/*
 * Checks how tasks are admitted, owned, cancelled and reported, without a real tool or window.
 * `open` supplies a fake access check, source lookup and runner, whose promise stays pending until
 * the test finishes it or the signal aborts.
 */
import type { WebContents } from 'electron'
import { expect, test } from 'vitest'
import type { LocalAiChatResult } from '../../../contract/ai.ts'
import type { RunnerTask } from './prompt.ts'
import type { RunnerOptions } from './run.ts'
import { createLocalAiTasks } from './tasks.ts'

const TASK = { taskId: 'task-0001', workspaceId: 3, provider: 'codex', mode: 'workspace-chat' }

// Each case after the first changes one field of a valid request. `task-01` has seven characters
// where eight are the least, and `task 0001` contains a space.
test.each([
  [[], 'AI 작업 요청이 올바르지 않습니다.'],
  [{ ...TASK, taskId: 'task-01' }, 'AI 작업 식별자가 올바르지 않습니다.'],
  [{ ...TASK, taskId: 'task 0001' }, 'AI 작업 식별자가 올바르지 않습니다.'],
  [{ ...TASK, mode: 'other' }, '지원하지 않는 AI 작업입니다.'],
  [{ ...TASK, workspaceId: 4 }, '권한 없음'],
  [{ ...TASK, mode: 'source-import' }, '첨부 없음'],
])('%j is refused', async (payload, message) => {
  const { tasks, page } = open()
  await expect(tasks.runTask(payload, page(1))).rejects.toThrow(message)
})

test('an id is taken while its task runs, and only the page that started it may cancel', async () => {
  const { tasks, page, finish } = open()
  const running = tasks.runTask(TASK, page(1))
  // Nothing is awaited before this second call, so the id must already be taken while access is
  // still being checked.
  await expect(tasks.runTask(TASK, page(2))).rejects.toThrow('이미 실행 중인 AI 작업입니다.')
  expect(tasks.cancelTask(TASK.taskId, 2)).toBe(false)
  await finish()
  await running
  const cancelled = tasks.runTask(TASK, page(1))
  expect(tasks.cancelTask(TASK.taskId, 1)).toBe(true)
  await expect(cancelled).rejects.toThrow('취소됨')
  const closed = tasks.runTask(TASK, page(1))
  tasks.cancelOwner(1)
  await expect(closed).rejects.toThrow('취소됨')
})

test('an import reports its progress to its page, a chat none', async () => {
  for (const mode of ['git-import', 'workspace-chat']) {
    const { tasks, page, finish, sent } = open()
    const running = tasks.runTask({ ...TASK, mode }, page(1))
    await finish()
    await running
    const progress = { taskId: TASK.taskId, phase: 'analyzing' }
    expect(sent).toEqual(mode === 'git-import' ? [progress] : [])
  }
})

function open() {
  const sent: unknown[] = []
  let finish = () => {}
  const tasks = createLocalAiTasks({
    apiBaseUrl: 'https://quorvane.example',
    fetch,
    findAiSource: () => {
      throw new Error('첨부 없음')
    },
    requireAccess: async (workspaceId) => {
      if (workspaceId !== 3) throw new Error('권한 없음')
    },
    run: (_task: RunnerTask, { signal, onProgress }: RunnerOptions) =>
      new Promise<LocalAiChatResult>((resolve, reject) => {
        // Reports progress in both modes if it can, so a chat stays silent only because it was
        // given no callback.
        finish = () => {
          onProgress?.({ phase: 'analyzing' })
          resolve({} as LocalAiChatResult)
        }
        // A cancel during the access check aborts the signal before the runner starts. The event
        // has then passed, and the listener alone would leave the promise pending.
        if (signal.aborted) reject(new Error('취소됨'))
        signal.addEventListener('abort', () => reject(new Error('취소됨')))
      }),
  })
  const page = (id: number) =>
    ({
      id,
      isDestroyed: () => false,
      send: (_: string, payload: unknown) => sent.push(payload),
    }) as unknown as WebContents
  const finishRunning = async () => {
    // The runner starts only after the access check's promise has settled. One turn of the event
    // loop lets that happen; before it, `finish` is still the empty function.
    await new Promise(setImmediate)
    finish()
  }
  return { tasks, page, sent, finish: finishRunning }
}
