import { describe, expect, it } from 'vitest'
import { type RouteState, readRoute } from './readRoute.ts'

const TOKEN = 'AbCdEfGhIjKlMnOpQr_-'

/** Every member that the address sets. */
function selectedBy(address: string): Partial<RouteState> {
  const { pathname, hash } = new URL(address, 'https://quorvane.example')
  const fields = Object.entries(readRoute({ pathname, hash }))
  return Object.fromEntries(fields.filter(([, value]) => value !== null && value !== false))
}

describe('what an address selects', () => {
  it.each<[string, Partial<RouteState>]>([
    ['/', {}],
    ['/demo/', { isDemoRoute: true }],
    ['/demo/index.html', { isDemoRoute: true }],
    ['/#demo', { isDemoRoute: true }],
    ['/#/demo?tab=1', { isDemoRoute: true }],
    ['/demo/docs', {}],
    ['/security/INDEX.html', { isSecurityPageRoute: true }],
    ['/Security', {}],
    ['/git-integration', { isGitIntegrationGuideRoute: true }],
    ['/tools/json-formatter', { isJsonFormatterToolRoute: true }],
    ['/tools/sql-formatter/', { isSqlFormatterToolRoute: true }],
    ['/tools/developer-tools?tab=sql', { isDeveloperToolsWindowRoute: true }],
    ['/desktop-auth/callback/', { isDesktopSocialAuthCallbackRoute: true }],
    ['/api-public-link', { seoTopicId: 'api-public-link' }],
    ['/guides/ai-openapi-import/index.html', { publicGuideId: 'ai-openapi-import' }],
    ['/guides/other', {}],
    [`/public/${TOKEN}`, { publicLinkToken: TOKEN }],
    [`/app/public/orders-sync/${TOKEN}?x=1`, { publicLinkToken: TOKEN }],
    [`/public/${TOKEN}#/public/a.b`, { publicLinkToken: TOKEN }],
    [`/public/${'x'.repeat(64)}#/public/${TOKEN}`, { publicLinkToken: TOKEN }],
    [`/public/orders/${TOKEN}/index.html`, { publicLinkToken: TOKEN }],
    [`/public/${TOKEN.slice(1)}`, { isCutPublicLinkRoute: true }],
    [`/public/${'x'.repeat(65)}`, { isCutPublicLinkRoute: true }],
    ['/app/public/orders-sy', { isCutPublicLinkRoute: true }],
    ['/#/public/', { isCutPublicLinkRoute: true }],
    ['/publicity', {}],
    ['/#/legal/terms', { legalDocumentId: 'terms' }],
    ['/docs/legal/privacy/index.html', { legalDocumentId: 'privacy' }],
    ['/legal/refund#/legal/cookies', { legalDocumentId: 'refund' }],
    ['/legal/cookies', {}],
    ['/#/invite/abc.def?x', { invitationToken: 'abc.def' }],
    ['/base/invite/abc/', { invitationToken: 'abc' }],
    ['/#/invite/', {}],
    ['/invite/index.html', {}],
    [
      '/#/received-shared?email=%20Min%40Partner.example%20',
      { receivedShareEmail: 'min@partner.example' },
    ],
    ['/#/received-shared', {}],
    ['/received-shared?email=min@partner.example', {}],
  ])('%s', (address, expected) => {
    expect(selectedBy(address)).toEqual(expected)
  })
})
