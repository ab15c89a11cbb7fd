import { execFileSync } from 'node:child_process'
import { existsSync, mkdirSync, renameSync, rmSync, symlinkSync, writeFileSync } from 'node:fs'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { createGitTeam } from '../testing/gitTeam.ts'
import { type Files, openApiText } from '../testing/repositories.ts'
import { Repository } from './repositories.ts'
import { selectSources } from './sources.ts'

const FILES = { 'openapi.json': openApiText({ 'GET /orders': '목록' }) }

test('the list follows the folder, and a repository that comes back has its id', async () => {
  const { server, anna, git, repositories, shop, connect } = await createGitTeam(FILES)
  const { folder } = repositories
  const listed = async () => {
    await server.git.look()
    const summary = (await anna.get(git)).body
    return summary.repositories.map(
      (one: Record<string, string>) => `${one.id} ${one.repositoryPath}`,
    )
  }
  await connect()
  repositories.add('a/b/c/d/e')
  repositories.add('working/.git')
  symlinkSync(shop.directory, join(folder, 'link.git'))
  expect(await listed()).toEqual(['1 acme/shop.git', expect.stringMatching(/ a\/b\/c\/d\/e$/)])

  renameSync(shop.directory, join(folder, '.away'))
  expect(await listed()).toHaveLength(1)
  expect((await anna.post(`${git}/connections/1/sync`)).body).toEqual({
    code: 'GIT_REPOSITORY_UNAVAILABLE',
    message: 'Git 저장소 URL 형식 또는 접근 권한을 확인해 주세요.',
  })
  renameSync(join(folder, '.away'), shop.directory)
  expect(await listed()).toContain('1 acme/shop.git')
})

test.skipIf(process.platform === 'win32')(
  'a repository is read without running what its settings and its branches name',
  async () => {
    const { anna, git, repositories, shop, connect, titles } = await createGitTeam(FILES)
    const [program, trace] = [join(repositories.folder, 'run'), join(repositories.folder, 'ran')]
    writeFileSync(program, `#!/bin/sh\ntouch ${trace}\nexit 1\n`, { mode: 0o755 })
    const branchName = '--upload-pack=x'
    shop.push({ ...FILES, 'lost.json': 'lost' }, { branch: branchName })
    const lost = shop.git(['hash-object', '--stdin'], 'lost')
    rmSync(join(shop.directory, 'objects', lost.slice(0, 2), lost.slice(2)))
    mkdirSync(join(repositories.folder, '.origin'))
    for (const [name, value] of Object.entries({
      'core.repositoryFormatVersion': '1',
      'extensions.partialClone': 'origin',
      'remote.origin.url': join(repositories.folder, '.origin'),
      'remote.origin.promisor': 'true',
      'remote.origin.uploadpack': program,
      'core.fsmonitor': program,
      'core.pager': program,
    })) {
      shop.git(['config', name, value])
    }

    const { branches } = (await anna.get(`${git}/repositories/1/branches`)).body
    expect(branches).toMatchObject([{ name: 'main' }, { name: branchName }])
    const refused = await connect({ branchName, openapiPath: 'lost.json' })
    expect(refused.body.code).toBe('GIT_REPOSITORY_UNAVAILABLE')
    await connect({ branchName })
    expect(await titles()).toEqual(['목록 v1'])
    expect(existsSync(trace)).toBe(false)

    // The trap works: Git as it comes walks into it.
    const plainly = [`--git-dir=${shop.directory}`, 'cat-file', '-p', lost]
    const env = { PATH: process.env.PATH }
    expect(() => execFileSync('git', plainly, { env, stdio: 'ignore' })).toThrow()
    expect(existsSync(trace)).toBe(true)
  },
)

test('a file in the older Korean encoding is read as one', async () => {
  const { repositories, shop } = await createGitTeam(FILES)
  const path = join(repositories.folder, 'korean.json')
  writeFileSync(path, Buffer.from('bbf3c1a1', 'hex'))
  const objectId = shop.git(['hash-object', '-w', path])
  const repository = new Repository(repositories.folder, 'acme/shop.git')
  expect(await repository.read([objectId])).toEqual(['상점'])
})

async function sourcesOf(files: Files) {
  const { repositories, firstCommit } = await createGitTeam(files)
  return selectSources(new Repository(repositories.folder, 'acme/shop.git'), firstCommit, '.')
}

const many = (count: number, content: string): Files =>
  Object.fromEntries(Array.from({ length: count }, (_, n) => [`lib/part${n}.ts`, content]))

test('an analysis gets routes, then what they refer to, and never secrets, links or packages', async () => {
  const files = await sourcesOf({
    '.env': 'PASSWORD=1',
    '.env.js': 'PASSWORD=1',
    'api/server.key': 'KEY',
    'api/routes.json': '{}',
    'api/routes.ts': { linkTo: '/etc/passwd' },
    'api/router.js': 'binary\0',
    'api/route.test.ts': 'test()',
    'node_modules/express/router.js': 'route()',
    'dist/routes.js': 'route()',
    ...many(2000, 'export {}'),
    'src/order.controller.ts': "import { find } from './order.service.js'",
    'src/order.service.ts': 'import shop.OrderDto;',
    'src/OrderDto.java': 'class OrderDto {}',
  })
  expect(files).toHaveLength(80)
  expect(files.map(({ path }) => path).filter((path) => !path.startsWith('lib/'))).toEqual([
    'src/order.controller.ts',
    'src/order.service.ts',
    'src/OrderDto.java',
  ])
  expect(files[0]?.path).toBe('src/order.controller.ts')
})

test.each([
  ['160,000 characters', '가'.repeat(10_000), 16],
  ['200,000 characters of JSON', '"'.repeat(10_000), 9],
])('an analysis gets whole files up to %s', async (_, content, count) => {
  const files = await sourcesOf({ 'routes.ts': 'a'.repeat(160_001), ...many(20, content) })
  expect(files.map((file) => file.content)).toEqual(Array(count).fill(content))
})
