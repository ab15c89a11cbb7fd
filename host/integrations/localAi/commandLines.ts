import type { LocalAiTaskMode } from '../../../contract/ai.ts'
import type { LocalAiProviderId } from '../../../contract/api/git.ts'

export interface TaskFiles {
  readonly schema: string
  readonly answer: string
}

/**
 * What a tool may do is decided here, never by the prompt: projects, commits and documents hold
 * strangers' texts. Only the analysis of a folder can read; nothing can write, reach the web, or run
 * what a project or the user has configured. A version that refuses a flag is never run without it.
 */
export function commandLineOf(
  provider: LocalAiProviderId,
  mode: LocalAiTaskMode,
  files: TaskFiles,
): string[] {
  return (provider === 'codex' ? codexLine(mode, files) : claudeLine(mode)).flat()
}

function claudeLine(mode: LocalAiTaskMode): string[][] {
  return [
    ['-p', '--output-format', 'json'],
    // A project's hooks and servers would run before any answer.
    ['--setting-sources', 'user', '--strict-mcp-config'],
    ['--no-session-persistence'],
    ['--max-turns', mode === 'workspace-chat' ? '6' : '16'],
    // Without a question, it refuses to read outside of the working folder.
    mode === 'source-import'
      ? ['--permission-mode', 'dontAsk', '--tools', 'Read,Glob,Grep']
      : ['--tools', ''],
  ]
}

function codexLine(mode: LocalAiTaskMode, files: TaskFiles): string[][] {
  return [
    ['--ask-for-approval', 'never', 'exec', '--sandbox', 'read-only', '--skip-git-repo-check'],
    ['--ephemeral', '--ignore-user-config'],
    // Newer versions ignore the flag before `exec`.
    ['-c', 'approval_policy="never"'],
    ['-c', 'web_search="disabled"', '--disable', 'apps', '--disable', 'plugins'],
    mode === 'source-import'
      ? ['-c', 'shell_environment_policy.inherit="core"']
      : ['--disable', 'shell_tool', '--disable', 'view_image'],
    mode === 'workspace-chat' ? [] : ['-c', 'model_reasoning_effort="medium"'],
    ['--output-schema', files.schema, '--output-last-message', files.answer, '-'],
  ]
}
