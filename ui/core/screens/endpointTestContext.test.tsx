import { expect, test } from 'vitest'
import {
  AI_ENDPOINT_TEST_CONTEXT_EVENT,
  publishEndpointTestContext,
} from './endpointTestContext.ts'

const SECRET = 'SECRET-of-a-header'
const REQUEST = {
  method: 'GET',
  url: 'https://a.test/',
  headers: [{ key: 'Authorization', value: `Bearer ${SECRET}` }],
  body: '',
}
const RESULT = {
  finalUrl: REQUEST.url,
  statusCode: 200,
  statusText: 'OK',
  durationMs: 1,
  headers: [],
}

test.each([
  ['in a short answer', `received: ${SECRET}`, /^received: \[/],
  ['where a long answer is cut', `token=${'x'.repeat(199_980)}&a=${SECRET}`, /^token=\[/],
])(
  'a secret header that the server repeats %s stays from the assistant',
  async (_, body, start) => {
    const heard = new Promise<string | undefined>((resolve) =>
      window.addEventListener(
        AI_ENDPOINT_TEST_CONTEXT_EVENT,
        ({ detail }) => resolve(detail.response?.body),
        { once: true },
      ),
    )
    const origin = { workspaceId: 1, documentId: null }
    publishEndpointTestContext(REQUEST, { ...RESULT, body }, null, origin)
    const shown = await heard
    expect(shown).toMatch(start)
    expect(shown).not.toContain('SECR')
  },
)
