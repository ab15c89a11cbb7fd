import { parseWebUrl } from '../urls.ts'

const INSTALLATION_PATH = /^\/apps\/[a-z0-9-]+\/installations\/new$/

/** The only pages that the application opens to connect a Git provider. */
export function isGitAuthorizationUrl(value: unknown): value is string {
  const url = parseWebUrl(value)
  if (url?.host === 'bitbucket.org') return url.pathname === '/site/oauth2/authorize'
  if (url?.host !== 'github.com') return false
  return (
    INSTALLATION_PATH.test(url.pathname) ||
    (url.pathname === '/login/oauth/authorize' && isUserAuthorization(url.searchParams))
  )
}

function isUserAuthorization(query: URLSearchParams): boolean {
  const names = [...query.keys()].sort().join()
  const redirect = parseWebUrl(query.get('redirect_uri'))
  return (
    names === 'client_id,redirect_uri,state' &&
    /^[\w.-]{1,128}$/.test(query.get('client_id') ?? '') &&
    /^[\w-]{43}$/.test(query.get('state') ?? '') &&
    redirect?.pathname === '/api/git/oauth/github/callback' &&
    redirect.search + redirect.hash === ''
  )
}
