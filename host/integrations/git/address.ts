import { nativeText } from '../../texts.ts'

export interface NormalizedGitRemote {
  /** What is stored, shown and passed to Git. */
  readonly url: string
  readonly host: string
  readonly repositoryPath: string
  /** The same for every spelling of one repository. */
  readonly repositoryKey: string
}

/** An address that cannot be used; the message says why. */
export class AddressError extends Error {}

/** A well-formed address of a kind that is not connected, such as `http:` or `file:`. */
class SchemeError extends Error {}

const MAX_REMOTE_URL_LENGTH = 1000
const SHORT_SSH_FORM = /^([\w.-]+)@([a-z\d.-]+):(.+)$/i

export function normalizeGitRemoteUrl(
  value: unknown,
  { allowHttpsUsername = false } = {},
): NormalizedGitRemote {
  if (typeof value !== 'string') {
    throw new AddressError(nativeText('Git 저장소 주소를 입력해 주세요.'))
  }
  const text = value.trim()
  // Git would read a leading dash as an option.
  if (!text || text.length > MAX_REMOTE_URL_LENGTH || /^-|[\0\r\n]/.test(text)) throw unreadable()

  const [, user, host, path] = SHORT_SSH_FORM.exec(text) ?? []
  if (!host || !path) return normalizeUrl(text, allowHttpsUsername)
  if (!host.includes('.') || /[?#\\]/.test(path)) {
    throw new AddressError(nativeText('SSH 저장소 주소를 확인해 주세요.'))
  }
  return { url: `${user}@${host.toLowerCase()}:${path}`, ...repositoryIdentity(host, path) }
}

function normalizeUrl(text: string, allowHttpsUsername: boolean): NormalizedGitRemote {
  const url = URL.parse(text)
  if (!url) {
    throw new AddressError(nativeText('HTTPS 또는 SSH 형식의 Git 저장소 주소를 입력해 주세요.'))
  }
  if (url.protocol !== 'https:' && url.protocol !== 'ssh:') {
    throw new SchemeError(nativeText('보안을 위해 HTTPS 또는 SSH 저장소만 연결할 수 있습니다.'))
  }
  if (!url.hostname || url.password || url.search || url.hash) {
    throw new AddressError(
      nativeText('저장소 주소에 비밀번호, 쿼리 또는 해시를 포함할 수 없습니다.'),
    )
  }
  if (url.protocol === 'https:' && url.username && !allowHttpsUsername) {
    throw new AddressError(
      nativeText('HTTPS 주소에 인증 정보를 직접 넣지 말고 Git 자격 증명 관리자를 사용해 주세요.'),
    )
  }
  const identity = repositoryIdentity(url.hostname, decodePath(url.pathname))
  url.hostname = identity.host
  url.username = ''
  return { url: url.href, ...identity }
}

function repositoryIdentity(hostName: string, path: string): Omit<NormalizedGitRemote, 'url'> {
  const repositoryPath = path.replace(/^\/+|\/+$/g, '').replace(/\.git$/i, '')
  const segments = repositoryPath.split('/')
  if (segments.length < 2 || segments.some((segment) => ['', '.', '..'].includes(segment))) {
    throw new AddressError(nativeText('저장소 주소에 소유자와 저장소 경로가 필요합니다.'))
  }
  const host = hostName.toLowerCase()
  return { host, repositoryPath, repositoryKey: `${host}/${repositoryPath.toLowerCase()}` }
}

function decodePath(path: string): string {
  try {
    return decodeURIComponent(path)
  } catch {
    throw unreadable()
  }
}

function unreadable(): AddressError {
  return new AddressError(nativeText('Git 저장소 주소를 확인해 주세요.'))
}
