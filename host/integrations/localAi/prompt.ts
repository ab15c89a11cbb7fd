import type { AppLanguage } from '../../../contract/desktop.ts'
import { nativeText } from '../../texts.ts'
import { membersOf } from './members.ts'
import { workspaceChatPrompt } from './prompts/chat.ts'
import { type CommitMaterial, gitImportPrompt, sourceImportPrompt } from './prompts/import.ts'

const MAX_PROMPT_LENGTH = 240_000
const MAX_HISTORY_TURNS = 12
const MAX_COMMIT_FILES = 80

/** What the page sent beside `mode` is unchecked until the runner has read it. */
export type RunnerTask = { readonly language: AppLanguage; readonly provider: unknown } & (
  | {
      readonly mode: 'source-import'
      readonly sourcePath: string
      readonly additionalInstruction: string
    }
  | {
      readonly mode: 'workspace-chat'
      readonly message: unknown
      readonly context: unknown
      readonly history: unknown
    }
  | { readonly mode: 'git-import'; readonly gitSource: unknown }
)

/** Checks the task's material and puts it into words. */
export function buildLocalAiPrompt(task: RunnerTask): string {
  const prompt = promptOf(task)
  if (prompt.length > MAX_PROMPT_LENGTH) {
    throw new Error(nativeText('AI 요청 내용이 너무 큽니다. 대화 기록이나 컨텍스트를 줄여 주세요.'))
  }
  return prompt.trim()
}

const MENTION = /(?<![!-~])@\S*/g
const LEAVES_FOLDER = /@(?:["/\\~]|[a-z]:)|\.\./i

/**
 * Claude Code gets no schema, and attaches the file behind an "@path" by itself, without any tool.
 * A stranger's text must not name one: the sign is written as JSON would escape it.
 */
export function toClaudePrompt(prompt: string): string {
  const harmless = prompt.replace(MENTION, (word) =>
    LEAVES_FOLDER.test(word) ? word.replaceAll('@', '\\u0040') : word,
  )
  return nativeText('{0}\n\nJSON만 반환하세요. 마크다운 코드 블록은 사용하지 마세요.', {
    0: harmless,
  })
}

function promptOf(task: RunnerTask): string {
  const { language } = task
  switch (task.mode) {
    case 'source-import':
      return sourceImportPrompt(task.additionalInstruction, language)
    case 'git-import':
      return gitImportPrompt(readCommitMaterial(task.gitSource), language)
    case 'workspace-chat':
      return workspaceChatPrompt({
        language,
        message: String(task.message ?? ''),
        context: task.context ?? {},
        history: Array.isArray(task.history) ? task.history.slice(-MAX_HISTORY_TURNS) : [],
      })
  }
}

function readCommitMaterial(gitSource: unknown): CommitMaterial {
  const source = membersOf(gitSource)
  const { repositoryPath, commitSha, previousCommitSha, sourcePath, files } = source
  const { apiPathPrefix = null } = source
  if (typeof commitSha !== 'string' || !/^[\da-f]{40,64}$/i.test(commitSha) || !areFiles(files)) {
    throw new Error(nativeText('Git 커밋 분석 자료가 올바르지 않습니다.'))
  }
  if (apiPathPrefix !== null && !isApiPath(apiPathPrefix)) {
    throw new Error(nativeText('문서화할 API 경로가 올바르지 않습니다.'))
  }
  return { repositoryPath, commitSha, previousCommitSha, sourcePath, apiPathPrefix, files }
}

function areFiles(files: unknown): boolean {
  return (
    Array.isArray(files) &&
    files.length > 0 &&
    files.length <= MAX_COMMIT_FILES &&
    files
      .map(membersOf)
      .every(({ path, content }) => typeof path === 'string' && typeof content === 'string')
  )
}

/** The path stands among the instructions, outside of the data, so it may hold no sentence. */
function isApiPath(path: unknown): path is string {
  return (
    typeof path === 'string' &&
    path.length <= 500 &&
    /^\/[\p{L}\p{N}._~/-]+$/u.test(path) &&
    !/\/\/|\/\.\.?(?:\/|$)/.test(path)
  )
}
