import type { LocalAiAuthStatus, LocalAiClientStatus } from '../../../contract/ai.ts'
import { nativeText } from '../../texts.ts'
import { launchProgram, type ProgramOutcome, runProgram } from '../program.ts'
import {
  type Computer,
  findLocalAiApp,
  findLocalAiExecutable,
  thisComputer,
  toolEnvironment,
} from './locations.ts'
import { PROVIDERS, type Provider, requireProvider } from './providers.ts'

const CHECK_TIMEOUT_MS = 5_000
const CHECK_OUTPUT_BYTES = 256 * 1024

/** What is installed and signed in, found afresh each time. A broken tool is a status, never a failure. */
export function inspectLocalAiClients(
  computer = thisComputer(),
  timeoutMs = CHECK_TIMEOUT_MS,
): Promise<LocalAiClientStatus[]> {
  return Promise.all(PROVIDERS.map((provider) => inspectClient(provider, computer, timeoutMs)))
}

/** Opens the provider's desktop application. `openPath` answers with an error text, or with an empty one. */
export async function openLocalAiClient(
  provider: unknown,
  openPath: (path: string) => Promise<string>,
  computer = thisComputer(),
): Promise<true> {
  const { id } = requireProvider(provider)
  const application = findLocalAiApp(id, computer)
  if (application) {
    if (await openPath(application)) throw new Error(nativeText('AI 앱을 열지 못했습니다.'))
    return true
  }
  const executable = id === 'codex' && findLocalAiExecutable(id, computer)
  if (!executable) {
    throw new Error(
      nativeText(
        '데스크톱 앱을 찾지 못했습니다. CLI 연결 상태는 이 화면에서 계속 사용할 수 있습니다.',
      ),
    )
  }
  launchProgram(executable, ['app'], toolEnvironment(executable, computer))
  return true
}

async function inspectClient(
  { id, name, authArgs }: Provider,
  computer: Computer,
  timeoutMs: number,
): Promise<LocalAiClientStatus> {
  const executable = findLocalAiExecutable(id, computer)
  const appInstalled = findLocalAiApp(id, computer) !== null
  const cliInstalled = executable !== null
  const found = {
    id,
    name,
    installed: cliInstalled || appInstalled,
    cliInstalled,
    appInstalled,
    canLaunch: appInstalled || (id === 'codex' && cliInstalled),
  }
  if (!cliInstalled) {
    const authStatus = appInstalled ? 'cli-required' : 'not-installed'
    return { ...found, authenticated: false, authStatus, version: null }
  }
  const environment = toolEnvironment(executable, computer)
  const limits = { environment, timeoutMs, maxOutputBytes: CHECK_OUTPUT_BYTES }
  const ask = (args: readonly string[]) => runProgram(executable, args, limits).catch(() => null)
  const [version, signIn] = await Promise.all([ask(['--version']), ask(authArgs)])
  const authStatus = authStatusOf(signIn)
  return {
    ...found,
    authenticated: authStatus === 'ready',
    authStatus,
    version: cleanVersion(version),
  }
}

function authStatusOf(check: ProgramOutcome | null): LocalAiAuthStatus {
  if (check && check.ending !== 'exited') return 'unknown'
  return check?.code === 0 ? 'ready' : 'login-required'
}

function cleanVersion(check: ProgramOutcome | null): string {
  const output = check?.code === 0 ? `${check.stdout}\n${check.stderr}` : ''
  const [line = ''] = output.trim().split('\n')
  const number = /(?<!\d)\d+(?:\.\d+){1,3}(?:[-+][a-z\d.-]+)?/i.exec(line)?.[0]
  return number ?? (line.trim().slice(0, 80) || nativeText('설치됨'))
}
