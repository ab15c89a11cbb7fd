import type { IntegrationAccess } from '../../../contract/api/permissions.ts'
import { addressOf } from '../../../contract/callAddress.ts'
import { nativeText } from '../../texts.ts'
import { membersOf } from './members.ts'

const ACCESS_TIMEOUT_MS = 10_000

export interface AccessOptions {
  readonly apiBaseUrl: string
  /** Carries the cookies of the signed-in user. */
  readonly fetch: (
    url: string,
    init: RequestInit & { readonly cache: 'no-store' },
  ) => Promise<Response>
  readonly signal: AbortSignal
}

/** Fails unless the backend says that the signed-in user may use AI here. What a page believes never counts. */
export async function requireLocalAiAccess(
  workspaceId: unknown,
  { apiBaseUrl, fetch, signal }: AccessOptions,
): Promise<void> {
  if (typeof workspaceId !== 'number' || !Number.isSafeInteger(workspaceId) || workspaceId <= 0) {
    throw new Error(nativeText('AI 작업을 실행할 워크스페이스를 선택해 주세요.'))
  }
  const path = addressOf('GET /api/workspaces/:workspaceId/integration-permissions/access', {
    workspaceId,
  })
  const access: unknown = await fetch(apiBaseUrl.replace(/\/+$/, '') + path, {
    credentials: 'include',
    cache: 'no-store',
    redirect: 'error',
    headers: { 'X-Quorvane-Client': 'desktop' },
    signal: AbortSignal.any([signal, AbortSignal.timeout(ACCESS_TIMEOUT_MS)]),
  })
    .then((response) => (response.ok ? response.json() : null))
    .catch(() => null)
  signal.throwIfAborted()
  if (!access) {
    throw new Error(
      nativeText(
        'AI 연동 권한을 확인하지 못했습니다. 로그인과 워크스페이스 접근 권한을 확인해 주세요.',
      ),
    )
  }
  const { canUseAiIntegration }: Partial<Record<keyof IntegrationAccess, unknown>> =
    membersOf(access)
  if (canUseAiIntegration !== true) {
    throw new Error(
      nativeText('AI 연동 권한이 없습니다. 워크스페이스 관리자에게 권한을 요청해 주세요.'),
    )
  }
}
