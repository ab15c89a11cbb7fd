import { beforeEach, describe, expect, test } from 'vitest'
import fileAddresses from '../../schema/018-file-addresses.ts'
import { createEmptyTeam, type EmptyTeam } from '../../testing/emptyTeam.ts'
import { wholeAddress } from './addresses.ts'

const FILE = 'https://user:secret@docs.example/apis/v2/openapi.json?key=1'

test.each([
  ['https://api.example/v1', FILE, 'https://api.example/v1'],
  ['//api.example/v1', FILE, 'https://api.example/v1'],
  ['https://user:p@ss@api.example/v1', null, 'https://api.example/v1'],
  ['api.example/v1', null, 'https://api.example/v1'],
  ['/api/{tenant}', FILE, 'https://docs.example/api/{tenant}'],
  ['../v3', FILE, 'https://docs.example/apis/v3'],
  ['/', FILE, 'https://docs.example'],
  ['{server}/v1', FILE, '{server}/v1'],
  ['/api/v3', null, '/api/v3'],
])('the server %s of a file from %s is %s', (server, sourceAddress, address) => {
  expect(wholeAddress(server, sourceAddress)).toBe(address)
})

describe('in a workspace', () => {
  let team: EmptyTeam

  beforeEach(async () => {
    team = await createEmptyTeam()
    return () => team.server.close()
  })

  const V1 = 'https://shop.example/v1'
  const V2 = 'https://shop.example/v2'

  const operation = (tag: string, url?: string) => ({
    get: { tags: [tag], summary: tag, ...(url && { servers: [{ url }] }) },
  })

  const shop = (url: string, paths: object = { '/orders': operation('주문') }) => ({
    openapi: '3.0.0',
    info: { title: '상점' },
    servers: [{ url }],
    paths,
  })

  const send = async (step: string, file: object, person = team.admin, more: object = {}) => {
    const content = JSON.stringify(file)
    return (await person.post(`${team.workspace}/imports/${step}`, { content, ...more })).body
  }
  const commit = (file: object) => send('openapi/commit', file)
  const preview = (file: object, person = team.admin, more: object = {}) =>
    send('openapi/preview', file, person, more)

  /** Where each document is called, and its category. */
  async function calls(): Promise<readonly string[]> {
    const documents: { id: number }[] = (await team.admin.get(`${team.workspace}/documents`)).body
    const details = await Promise.all(
      documents.map(({ id }) => team.admin.get(`/api/documents/${id}`)),
    )
    const categories = (await team.admin.get(`${team.workspace}/categories`)).body
    const nameOf = (id: number) => categories.find((one: { id: number }) => one.id === id)?.name
    return details
      .map(({ body }) => {
        return `${nameOf(body.categoryId)}: ${body.effectiveCategoryBaseUrl}${body.endpoint}`
      })
      .sort()
  }

  const setAddress = (baseUrl: string | null, id = 1) =>
    team.admin.put(`${team.workspace}/categories/${id}/settings`, { baseUrl, headers: [] })

  /** Operations with servers of their own among them. */
  const files = (version: string) =>
    shop(`https://shop.example/${version}`, {
      '/orders': operation('주문'),
      '/orders/{id}': operation('주문'),
      '/orders/files': operation('주문', `https://files.example/${version}`),
      '/vectors': {
        ...operation('벡터'),
        servers: [{ url: 'https://{index}.example', variables: { index: { default: 'a' } } }],
      },
    })

  test('operations with a server of their own are called there, also after a newer file', async () => {
    expect((await preview(files('v1'))).categories).toMatchObject([
      { name: '상점 / 주문', operationCount: 2 },
      { name: '상점 / 주문 / files.example/v1', operationCount: 1 },
      { name: '상점 / 벡터' },
    ])
    await commit(files('v1'))
    expect(await calls()).toEqual([
      'files.example/v1: https://files.example/v1/orders/files',
      '벡터: https://a.example/vectors',
      '주문: https://shop.example/v1/orders',
      '주문: https://shop.example/v1/orders/{id}',
    ])
    expect(await preview(files('v1'))).toMatchObject({ changedCategoryCount: 0, warnings: [] })

    const newer = files('v2')
    const more = operation('주문', 'https://files.example/v2')
    await commit({ ...newer, paths: { ...newer.paths, '/orders/images': more } })
    expect(await calls()).toEqual([
      'files.example/v2: https://files.example/v2/orders/files',
      'files.example/v2: https://files.example/v2/orders/images',
      '벡터: https://a.example/vectors',
      '주문: https://shop.example/v2/orders',
      '주문: https://shop.example/v2/orders/{id}',
    ])
  })

  test('documents that keep no file are known by each server of theirs', async () => {
    await commit(files('v1'))
    // So the own export brings them into another workspace.
    team.server.database.execute('UPDATE documents SET api_title = NULL, api_server = NULL')
    for (const version of ['v1', 'v2']) {
      expect(await preview(files(version))).toMatchObject({ duplicateOperationCount: 4 })
    }
    await commit(files('v2'))
    expect(await calls()).toEqual([
      'files.example/v2: https://files.example/v2/orders/files',
      '벡터: https://a.example/vectors',
      '주문: https://shop.example/v2/orders',
      '주문: https://shop.example/v2/orders/{id}',
    ])
    const other = { ...shop('https://other.example'), info: { title: '다른 API' } }
    expect(await preview(other)).toMatchObject({ duplicateOperationCount: 0 })
  })

  test('new documents lie beside those that keep no file', async () => {
    await commit(files('v1'))
    team.server.database.execute('UPDATE documents SET api_title = NULL, api_server = NULL')
    const newer = files('v2')
    const more = {
      '/orders/new': operation('주문'),
      '/vectors/new': operation('벡터', 'https://a.example'),
    }
    await commit({ ...newer, paths: { ...newer.paths, ...more } })
    expect(await calls()).toEqual([
      'files.example/v2: https://files.example/v2/orders/files',
      '벡터: https://a.example/vectors',
      '벡터: https://a.example/vectors/new',
      '주문: https://shop.example/v2/orders',
      '주문: https://shop.example/v2/orders/new',
      '주문: https://shop.example/v2/orders/{id}',
    ])
  })

  test('requests of a collection are called at their own hosts', async () => {
    const item = ['https://a.example/1', 'https://a.example/2', 'https://b.example/3', '{{x}}/4']
    const folder = { name: '요청', item: item.map((request) => ({ name: request, request })) }
    await send('postman/commit', { info: { name: '모음' }, item: [folder] })
    expect(await calls()).toEqual([
      'b.example: https://b.example/3',
      '요청: https://a.example/1',
      '요청: https://a.example/2',
      '요청: https://a.example/4',
    ])
  })

  const publish = async () => {
    const [version] = (await team.admin.get('/api/documents/1/versions')).body
    await team.admin.post(`/api/documents/1/versions/${version.id}/publish`)
  }
  const addOtherApi = async () => {
    const file = { ...shop('https://other.example'), info: { title: '다른 API' } }
    const { firstCreatedDocumentId } = await commit(file)
    await team.moveTo(1, firstCreatedDocumentId)
  }
  const KEPT = '기본 URL을 그대로 둔 카테고리: 주문'

  test.each<[string, () => unknown, string, string, readonly string[]]>([
    ['follows', () => {}, V2, V2, ['기본 URL이 바뀌는 카테고리: 주문']],
    [
      'follows with its scheme',
      () => {},
      'http://shop.example/v1',
      'http://shop.example/v1',
      ['기본 URL이 바뀌는 카테고리: 주문'],
    ],
    [
      'stays as a person set it',
      () => setAddress('https://proxy.example'),
      V2,
      'https://proxy.example',
      [KEPT],
    ],
    ['stays without one where a person took it away', () => setAddress(null), V2, 'null', [KEPT]],
    [
      'stays where readers would see it change',
      publish,
      V2,
      V1,
      [`배포한 문서도 쓰는 주소여서 ${KEPT}`],
    ],
    [
      'stays where another API has it',
      addOtherApi,
      V2,
      V1,
      [`다른 API의 문서도 쓰는 주소여서 ${KEPT}`],
    ],
    ['stays public', () => {}, 'http://localhost:8080', V1, [KEPT]],
    ['stays whole', () => {}, '/v1', V1, ['기본 URL에 호스트가 없습니다: /v1']],
  ])(
    'after a newer file, an address that a file gave %s',
    async (_, change, url, address, warnings) => {
      await commit(shop(V1))
      await change()
      // What an earlier program stored says the same.
      team.server.database.execute(
        `ALTER TABLE categories DROP COLUMN file_base_url; ${fileAddresses}`,
      )
      const isChanged = address === url
      expect(await preview(shop(url))).toMatchObject({
        changedCategoryCount: isChanged ? 1 : 0,
        warnings,
      })
      await commit(shop(url))
      expect(await calls()).toContain(`주문: ${address}/orders`)
      const { body } = await team.admin.get(`${team.workspace}/categories/1/versions`)
      if (isChanged) expect(body).toHaveLength(2)
      expect(await preview(shop(url))).toMatchObject({ changedCategoryCount: 0 })
    },
  )

  test('an address that was missing comes with the file that has it', async () => {
    await commit(shop('/'))
    expect(await calls()).toEqual(['주문: null/orders'])
    await commit(shop(V1))
    expect(await calls()).toEqual([`주문: ${V1}/orders`])
  })

  test('a file without a host takes none away, also in the own network', async () => {
    await commit(shop('http://10.0.0.5:8080/v1'))
    await commit(shop('/v1'))
    expect(await calls()).toEqual(['주문: http://10.0.0.5:8080/v1/orders'])
  })

  test('a proposal and a code analysis change no address', async () => {
    await commit(shop(V1))
    expect(await preview(shop(V2), team.worker)).toMatchObject({
      changedCategoryCount: 0,
      warnings: [KEPT],
    })
    await send('openapi/commit', shop(V2), team.admin, { ownCode: true })
    expect(await calls()).toEqual([`주문: ${V1}/orders`])
  })

  test.each([
    ['상점', ['파일에 더 이상 없어 그대로 둔 API: GET /orders']],
    ['상점 관리', []],
  ])('what a file named %s no longer has stays', async (title, warnings) => {
    const kept = { '/users': operation('회원') }
    await commit(shop(V1, { '/orders': operation('주문'), ...kept }))
    const newer = { ...shop(V1, kept), info: { title } }
    expect((await preview(newer)).warnings).toEqual(warnings)
    await commit(newer)
    expect(await calls()).toEqual([`주문: ${V1}/orders`, `회원: ${V1}/users`])
  })
})
