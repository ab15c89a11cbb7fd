import { expect, test } from 'vitest'
import { holdsSecretMember, isSecretName } from './secretNames.ts'

test.each([
  ['serviceKey', true],
  ['Ocp-Apim-Subscription-Key', true],
  ['appkey', true],
  ['X-Access-Key', true],
  ['private key', true],
  ['wsse:Password', true],
  ['userPwd', true],
  ['credentials', true],
  ['Set-Cookie', true],
  ['keyword', false],
  ['monkey', false],
  ['tokenizer', false],
  ['Idempotency-Key', false],
])('whether %s names a secret: %s', (name, isSecret) => {
  expect(isSecretName(name)).toBe(isSecret)
  for (const body of [`{"${name}": 1}`, `<a ${name}="1"/>`, `<a><${name}>1</${name}></a>`]) {
    expect(holdsSecretMember(body)).toBe(isSecret)
  }
})
