import { describe, expect, test } from 'vitest'
import type { EndpointHeaderRow } from '../requests/records.ts'
import { aRequest, aRow } from '../testing.ts'
import { buildDisplayUrl, buildEndpointRequestUrl } from './address.ts'
import { applyBulkText, HEADER_BULK_SYNTAX, QUERY_BULK_SYNTAX, rowsToBulkText } from './bulkText.ts'
import { applyTypedUrl, typedUrlFault } from './typedAddress.ts'

const linesOf = (rows: readonly EndpointHeaderRow[] = []) =>
  rows.map(({ key, value, enabled }) => `${enabled ? '' : 'off '}${key}=${value}`)

test.each([
  [{ baseUrl: 'https://a.test//', pathTemplate: '/orders/' }, 'a.test/orders', 'a.test/orders'],
  [{ pathTemplate: 'HTTPS://b.test/x' }, 'b.test/x', 'b.test/x'],
  [
    { pathTemplate: '/{ id }/{none}', pathParams: [aRow('id', ' a b/c '), aRow('none', '')] },
    'shop.test/a b/c/{none}',
    'shop.test/a%20b%2Fc/{none}',
  ],
  [
    {
      pathTemplate: '/a?id=0&z=9',
      queryParams: [aRow('id', '1'), aRow(' id', 'R&D #+'), aRow('z', '1', false), aRow(' ', 'x')],
    },
    'shop.test/a?id=0&z=9&id=1&id=R&D #+',
    'shop.test/a?z=9&id=1&id=R%26D+%23%2B',
  ],
])('builds the shown and the sent address: %#', (values, shown, sent) => {
  const request = aRequest(values)
  const urls = [buildDisplayUrl(request), buildEndpointRequestUrl(request)]
  expect(urls.map((url) => url.replace(/^https:\/\//i, ''))).toEqual([shown, sent])
})

describe('a typed address', () => {
  const before = aRequest({
    baseUrl: 'https://shop.test/v1',
    pathTemplate: '/orders/{id}',
    pathParams: [aRow('id', '7')],
    queryParams: [aRow('team', 'R&D #1 +09:00'), aRow('debug', '1', false), aRow('page', '1')],
  })
  const shown = buildDisplayUrl(before)

  test.each([
    ['https://a.test:443/group%2Frepo/a%3Fb/100%25', 'https://a.test/group%2Frepo/a%3Fb/100%25'],
    ['https://a.test/%ED%95%9C/%E0%A4/{id}#top', 'https://a.test/한/%E0%A4/7'],
    ['https://a.test/orders/?a=1+2&a=%26#top', 'https://a.test/orders/?a=1 2&a=&'],
    ['items?page=2', 'https://shop.test/v1/items?page=2'],
    ['  ', ''],
  ])('%s is then shown as %s', (typed, expected) => {
    expect(buildDisplayUrl({ ...before, ...applyTypedUrl(before, typed) })).toBe(expected)
  })

  test.each([
    ['localhost:8080/orders', 'http://localhost:8080/orders'],
    ['LOCALHOST', 'http://localhost/'],
    ['http:localhost:8080/orders', 'http://localhost:8080/orders'],
    ['https:/api.other.com/v1', 'https://api.other.com/v1'],
    ['localhost?page=2', 'http://localhost/?page=2'],
    ['shop.localhost:3000/{id}', 'http://shop.localhost:3000/7'],
    ['order_service:9000', 'http://order_service:9000/'],
    ['127.0.0.1/orders', 'http://127.0.0.1/orders'],
    ['192.168.0.7:8080', 'http://192.168.0.7:8080/'],
    ['[::1]:8080/orders', 'http://[::1]:8080/orders'],
    ['[2001:db8::1]/orders', 'https://[2001:db8::1]/orders'],
    ['8.8.8.8/resolve', 'https://8.8.8.8/resolve'],
    ['api.other.com', 'https://api.other.com/'],
    ['api.other.com/v1?page=2', 'https://api.other.com/v1?page=2'],
    ['api.other.co.kr:8443/v1', 'https://api.other.co.kr:8443/v1'],
    ['api.other.store:8443/v1', 'https://api.other.store:8443/v1'],
    ['db.internal/v1', 'https://db.internal/v1'],
    ['https://shop.test/v1//orders/7', 'https://shop.test/v1//orders/7'],
    ['https://shop.test/app/#/orders/7', 'https://shop.test/app/'],
    ['/orders?x=1', 'https://shop.test/v1/orders?x=1'],
    ['/orders/?x=1', 'https://shop.test/v1/orders/?x=1'],
    ['orders/', 'https://shop.test/v1/orders/'],
    ['//kim:pass@other.com/', '//kim:pass@other.com/'],
    ['orders', 'https://shop.test/v1/orders'],
    ['localhosts/1', 'https://shop.test/v1/localhosts/1'],
    ['internal/orders', 'https://shop.test/v1/internal/orders'],
    ['/api.other.com/v1', 'https://shop.test/v1/api.other.com/v1'],
    ['orders/api.other.com', 'https://shop.test/v1/orders/api.other.com'],
    ['orders:batchGet', 'https://shop.test/v1/orders:batchGet'],
    ['han@other.com', 'https://shop.test/v1/han@other.com'],
    ['12:30', 'https://shop.test/v1/12:30'],
    ['1.0/orders', 'https://shop.test/v1/1.0/orders'],
  ])('%s leads to %s', (typed, expected) => {
    expect(buildEndpointRequestUrl({ ...before, ...applyTypedUrl(before, typed) })).toBe(expected)
  })

  const [noAddress, noLogin] = [
    '실행 가능한 URL이 필요합니다.',
    'HTTP 또는 HTTPS 주소를 입력해 주세요.',
  ]
  test.each([
    ['https://', noAddress],
    ['htps://api.other.com', noAddress],
    ['localhost:{port}/orders', noAddress],
    ['10.0.0.256', noAddress],
    ["curl -H 'From: kim@other.com' https://api.other.com", noAddress],
    ['http://kim:pass@api.other.com/orders', noLogin],
    ['https:kim@api.other.com', noLogin],
    ['kim:pass@db/orders', noLogin],
  ])('%s is not applied', (typed, fault) => {
    expect([applyTypedUrl(before, typed), typedUrlFault(typed)]).toEqual([null, fault])
  })

  test('changes only what was edited', () => {
    const after = applyTypedUrl(before, `${shown}0`)
    expect(linesOf(after?.queryParams)).toEqual(['team=R&D #1 +09:00', 'off debug=1', 'page=10'])
    expect(after).toMatchObject({ pathTemplate: '/orders/{id}', pathParams: before.pathParams })
  })

  test.each([
    ['/orders/{주문 번호}', '/v1/orders/a%2Fb%20c'],
    // With a last slash, the template is the whole address.
    ['https://shop.test/v1/orders/{주문 번호}/', '/v1/orders/a%2Fb%20c/'],
  ])('another server gets the values of %s as they are', (pathTemplate, expected) => {
    const pathParams = [aRow('주문 번호', 'a/b c')]
    const file = { ...before, pathTemplate, pathParams, queryParams: [] }
    const typed = buildDisplayUrl(file).replace('https://shop.test', 'localhost:8080')
    const after = { ...file, ...applyTypedUrl(file, typed) }
    expect(buildEndpointRequestUrl(after)).toBe(`http://localhost:8080${expected}`)
  })

  test.each([
    ['localhost:8080/v1/orders/', 'http://localhost:8080/v1/orders/'],
    ['/v2/orders/', '/v2/orders/'],
  ])('%s typed for a base without a server reads %s', (typed, expected) => {
    const file = { ...before, baseUrl: '/v1', pathTemplate: '/orders/', queryParams: [] }
    expect(buildDisplayUrl(file)).toBe('/v1/orders/')
    expect(buildDisplayUrl({ ...file, ...applyTypedUrl(file, typed) })).toBe(expected)
  })

  test('a base that lacks a slash of its scheme is not put in twice', () => {
    const file = { ...before, baseUrl: 'https:/shop.test', queryParams: [] }
    const after = { ...file, ...applyTypedUrl(file, '/orders/') }
    expect(buildEndpointRequestUrl(after)).toBe('https:/shop.test/orders')
  })

  test.each([
    ['https://staging.test/v1/orders/7', ['off debug=1']],
    ['localhost:8080/orders/7', ['off debug=1']],
    ['localhost:8080/shop/orders/7', ['off debug=1']],
    ['https://shop.test/v2', ['off debug=1']],
    ['https://other.test/v2', []],
  ])('%s leaves the rows %j', (typed, rows) => {
    expect(linesOf(applyTypedUrl(before, typed)?.queryParams)).toEqual(rows)
  })
})

describe('bulk text', () => {
  const rows = [aRow('next', 'https://a.test/?b=1&c=2'), aRow('id', ' 1 ', false), aRow('id', '2')]

  test.each([QUERY_BULK_SYNTAX, HEADER_BULK_SYNTAX])(
    'applied unchanged changes nothing',
    (kind) => {
      const syntax = kind as typeof HEADER_BULK_SYNTAX
      expect(applyBulkText(rowsToBulkText(rows, syntax), rows, syntax)).toEqual(rows)
    },
  )

  test.each([
    ['a:b=c\r\n\r\nx=1:2\nbare\n:lost', ['a=b=c', 'x=1:2', 'bare=']],
    ['https://a.test/p?a=1&b=%20', ['a=1', 'b=%20']],
    ['a=왜?\nb:https://a.test/?c=1\nd:10?왜', ['a=왜?', 'b=https://a.test/?c=1', 'd=10?왜']],
    ['localhost:80/p?a=1\n[::1]:80/p?b', ['a=1', 'b=']],
  ])('reads the parameters of %j', (text, expected) => {
    expect(linesOf(applyBulkText(text, [], QUERY_BULK_SYNTAX))).toEqual(expected)
  })

  test('a value that is typed for an empty row switches it on', () => {
    const rows = [aRow('page', '', false), aRow('sort', '', false), aRow('debug', '1', false)]
    const after = applyBulkText('page:2&page:3\n sort\ndebug:2', rows, QUERY_BULK_SYNTAX)
    expect(linesOf(after)).toEqual(['page=2', 'page=3', 'off sort=', 'off debug=2'])
  })

  test('a changed header keeps its state, and no id is given twice', () => {
    const [off, kept] = [aRow('accept', 'a', false), aRow('X', '1')]
    const text = 'Accept: b&c?d\nACCEPT: e\nX: 2\nX: 1'
    const after = applyBulkText(text, [off, kept], HEADER_BULK_SYNTAX)
    expect(linesOf(after)).toEqual(['off Accept=b&c?d', 'off ACCEPT=e', 'X=2', 'X=1'])
    expect([after[0]?.id, after[3]?.id]).toEqual([off.id, kept.id])
    expect(new Set(after.map(({ id }) => id)).size).toBe(4)
  })
})
