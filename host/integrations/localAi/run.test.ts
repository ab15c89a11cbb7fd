import { existsSync, realpathSync } from 'node:fs'
import { basename, dirname } from 'node:path'
import { expect, test } from 'vitest'
import { requireLocalAiAccess } from './access.ts'
import type { RunnerTask } from './prompt.ts'
import { runLocalAiTask } from './run.ts'
import { standInComputer } from './testing/standInComputer.ts'
import { isRunning, type ToolPlan } from './testing/standInTools.ts'

const ANSWER = {
  summary: '요약',
  openApiJson: '{"openapi":"3.0.3","paths":{}}',
  message: '답변',
  actions: [],
  warnings: [],
}
const gitSource = { commitSha: 'a'.repeat(40), files: [{ path: 'a.ts', content: '' }] }

const CLAUDE =
  '-p --output-format json --setting-sources user --strict-mcp-config --no-session-persistence --max-turns'
const CODEX =
  '--ask-for-approval never exec --sandbox read-only --skip-git-repo-check --ephemeral --ignore-user-config -c approval_policy="never" -c web_search="disabled" --disable apps --disable plugins'
const BLIND = '--disable shell_tool --disable view_image'
const EFFORT = '-c model_reasoning_effort="medium"'
const FILES = '--output-schema response.schema.json --output-last-message answer.json -'

test.each([
  ['claude', 'workspace-chat', `${CLAUDE} 6 --tools ""`],
  ['claude', 'git-import', `${CLAUDE} 16 --tools ""`],
  ['claude', 'source-import', `${CLAUDE} 16 --permission-mode dontAsk --tools Read,Glob,Grep`],
  ['codex', 'workspace-chat', `${CODEX} ${BLIND} ${FILES}`],
  ['codex', 'git-import', `${CODEX} ${BLIND} ${EFFORT} ${FILES}`],
  [
    'codex',
    'source-import',
    `${CODEX} -c shell_environment_policy.inherit="core" ${EFFORT} ${FILES}`,
  ],
] as const)('%s for %s runs with its flags and without our secrets', async (tool, mode, line) => {
  const { run, tools, phases } = open(tool, { answer: ANSWER })
  expect(await run({ mode })).toMatchObject(
    mode === 'workspace-chat' ? { message: '답변' } : { summary: '요약' },
  )
  const [task] = tools.tasks()
  if (!task) throw new Error('The tool did not run')
  // Paths are cut to their file names, since the temporary folder has a random name, and an empty
  // argument is shown as `""` to keep it visible in the joined line.
  expect(task.args.map((word) => basename(word) || '""').join(' ')).toBe(line)
  expect(Object.keys(task.environment).filter((name) => name.startsWith('QUORVANE'))).toEqual([])
  // Claude is told the form of its answer at the end of the prompt; Codex gets the schema as a
  // file through `--output-schema`.
  expect(task.prompt.endsWith('마크다운 코드 블록은 사용하지 마세요.')).toBe(tool === 'claude')
  if (mode === 'source-import') {
    // The tool notes its folder with links resolved, and a system's temporary folder may itself be
    // reached through a link.
    expect(task.folder).toBe(realpathSync(tools.home))
    expect(phases).toEqual(['checking-source', 'analyzing', 'validating'])
  } else {
    // In the other modes the tool works in the temporary folder, which holds just the schema at
    // its start and is gone once the task has answered.
    expect([task.files, existsSync(task.folder)]).toEqual([['response.schema.json'], false])
  }
})

// Codex prints its answer here and writes no answer file, so stdout has to serve; Claude wraps its
// answer in a Markdown code block.
test.each([
  ['codex', { exits: { code: 0, stdout: JSON.stringify(ANSWER) } }],
  ['claude', { answer: `\`\`\`json\n${JSON.stringify(ANSWER)}\n\`\`\`` }],
] as const)('the answer of %s is found in an odd place', async (tool, plan) => {
  expect(await open(tool, plan).run()).toMatchObject({ message: '답변' })
})

/**
 * The 1000 letters of `usage` come first, so a reason cut from the raw text at 600 characters
 * would not reach `Not logged in`.
 */
const envelope = JSON.stringify({
  usage: 'x'.repeat(1000),
  is_error: true,
  result: 'Not logged in',
})

// In the first case stderr wins over stdout and the last four of its five lines are joined. With
// nothing printed the sentence just ends in a full stop. The last case fails despite exit code 0,
// because the envelope reports an error.
test.each([
  ['codex', { code: 2, stderr: '1\n2\n3\n4\n5\n', stdout: 'other' }, ': 2 3 4 5'],
  ['codex', { code: 1, stdout: 'x'.repeat(700) }, `: ${'x'.repeat(600)}`],
  ['codex', { code: 1 }, '.'],
  ['claude', { code: 1, stdout: envelope }, ': Not logged in'],
  ['claude', { code: 0, stdout: envelope }, ': Not logged in'],
] as const)(
  '%s ends before reading 600 KB and gives its reason (%#)',
  async (tool, exits, reason) => {
    const { run, tools } = open(tool, { exits })
    await expect(run({ context: '가'.repeat(200_000) })).rejects.toMatchObject({
      message: `AI 작업을 완료하지 못했습니다${reason}`,
    })
    expect(tools.tasks().map(({ folder }) => existsSync(folder))).toEqual([false])
  },
)

test('a cancel ends a tool that ignores it, with its child and its folder', async () => {
  const { run, tools, controller } = open('codex', { hangs: true })
  const running = run()
  await expect.poll(tools.tasks).toHaveLength(1)
  const { processIds = [], args = [] } = tools.tasks()[0] ?? {}
  expect(processIds.map(isRunning)).toEqual([true, true])
  controller.abort()
  await expect(running).rejects.toMatchObject({ name: 'AbortError' })
  // The last argument is `-`, so the one before it is the path of `answer.json` in the temporary
  // folder.
  expect(existsSync(dirname(args.at(-2) ?? ''))).toBe(false)
  await expect.poll(() => processIds.map(isRunning)).toEqual([false, false])
})

// The first two ids are refused although the answer would grant access: one is a string, the other
// no whole number. In the last case the text `'true'` doesn't count as the permission.
test.each([
  ['3', 200, true, '워크스페이스를 선택해 주세요'],
  [0.5, 200, true, '워크스페이스를 선택해 주세요'],
  [3, 403, true, '권한을 확인하지 못했습니다'],
  // No such answer can be made, so the request fails.
  [3, 0, true, '권한을 확인하지 못했습니다'],
  [3, 200, 'true', '권한이 없습니다'],
])('no access to workspace %j with %i and %j', async (id, status, canUseAiIntegration, text) => {
  const fetch = async () => Response.json({ canUseAiIntegration }, { status })
  const options = { apiBaseUrl: 'https://a.example', fetch, signal: new AbortController().signal }
  await expect(requireLocalAiAccess(id, options)).rejects.toThrow(text)
})

/**
 * Writes the plan before anything runs. `material` holds the fields for all three modes at once,
 * and `values` is spread last, so a case can change the mode or the context alone.
 */
function open(provider: 'codex' | 'claude', plan: ToolPlan) {
  const { computer, tools } = standInComputer()
  tools.plan(provider, plan)
  const controller = new AbortController()
  const phases: string[] = []
  const material = { sourcePath: tools.home, additionalInstruction: '', gitSource, message: '질문' }
  const run = (values: { mode?: RunnerTask['mode']; context?: string } = {}) =>
    runLocalAiTask(
      {
        provider,
        language: 'ko',
        mode: 'workspace-chat',
        context: {},
        history: [],
        ...material,
        ...values,
      },
      { signal: controller.signal, onProgress: ({ phase }) => phases.push(phase) },
      computer,
    )
  return { run, tools, phases, controller }
}
