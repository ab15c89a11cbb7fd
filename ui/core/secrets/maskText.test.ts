import { expect, test } from 'vitest'
import { maskHeaderValueForAi } from './hiddenValue.ts'
import { maskTextForAi } from './maskText.ts'

const HIDDEN = '[보안상 숨김]'

test.each([
  ['https://me:p@ss@a.test/?api_key=S&page=2', 'https://me@a.test/?api_key=*&page=2'],
  ['https://a.test/?next=/b?token=S#S', 'https://a.test/?next=/b?token=*'],
  ['user=kim&user%5Bpassword%5D=S S&keep=1', 'user=kim&user%5Bpassword%5D=*&keep=1'],
  [
    '{"id":9007199254740993, "accessToken" : "S\\"S", "note":"a token: b"}',
    '{"id":9007199254740993, "accessToken" : "*", "note":"a token: b"}',
  ],
  ['[{"secrets":{"a":["S}"]},"password":1234,"b":2}]', '[{"secrets":"*","password":"*","b":2}]'],
  ['[WARN] refused /a?token=S', '[WARN] refused /a?token=*'],
  ['data: {"token":"S&S","a":"b"}\n\n', 'data: {"token":"*","a":"b"}\n\n'],
  [
    'Warning: 5" in a.php\n{"a":"b","secret":["S"]}',
    'Warning: 5" in a.php\n{"a":"b","secret":"*"}',
  ],
  ['{"a":1,"password":"S', '{"a":1,"password":"*"'],
  [
    '{"sent":"{\\"password\\":\\"S\\"}","url":"/a?token=S"}',
    '{"sent":"{\\"password\\":\\"*\\"}","url":"/a?token=*"}',
  ],
  [
    '<a><w:Password t="1">S</w:Password><b>1</b></a>',
    '<a><w:Password t="1">*</w:Password><b>1</b></a>',
  ],
  [
    '<a password="S" b="1"/><token><id>S</id></token><b>1</b><token><![CDATA[S',
    '<a password="*" b="1"/><token>*</token><b>1</b><token>*',
  ],
  ["refused: {'a': 1, 'password': 'S, S'}", "refused: {'a': 1, 'password': \"*\"}"],
])('masks %s', (text, masked) => {
  expect(maskTextForAi(text, 1000)).toBe(masked.replaceAll('*', HIDDEN))
})

test('a text is masked first and cut then', () => {
  const text = `{"token":"${'S'.repeat(500)}","name":"kim","more":"${'x'.repeat(500)}"}`
  expect(maskTextForAi(text, 40)).toBe(`{"token":"${HIDDEN}","name":"kim","more":"`.slice(0, 40))
})

test('a password is not shown because its address ends beyond what is read', () => {
  const text = `token=${'S'.repeat(199_960)}&next=https://me:${'S'.repeat(100)}@a.test/`
  expect(maskTextForAi(text, 1000)).toBe(`token=${HIDDEN}&next=https:`)
})

test.each(['\\n', '\\"', '<a ', '<token>', "a='", '//a:', '&a', '{'])(
  '10 MB of %s are no obstacle',
  (piece) => {
    const filling = piece.repeat(10_000_000 / piece.length)
    for (const start of ['', '{"a":"', '{"token":"']) {
      expect(maskTextForAi(start + filling, 100).length).toBeLessThanOrEqual(100)
    }
  },
)

test('secret headers are hidden, the others cut', () => {
  for (const name of ['X-Api-Key', 'x-api_key', 'Set-Cookie', 'X-Auth-Token', 'Authorization']) {
    expect(maskHeaderValueForAi(name, 'S')).toBe(HIDDEN)
  }
  expect(maskHeaderValueForAi('Accept', 'a'.repeat(2001))).toHaveLength(2000)
})
