import { mkdtempSync, rmSync, writeFileSync } from 'node:fs'
import { tmpdir } from 'node:os'
import { join } from 'node:path'
import { expect, test } from 'vitest'
import { readEnvFile, resolveConfiguration } from './configuration.ts'

test('the environment comes before the file, and the file before the built-in addresses', () => {
  expect(resolve({}, {})).toMatchObject({
    apiBaseUrl: 'https://quorvane.example',
    appBaseUrl: 'https://quorvane.example',
    versionManifestUrl: 'https://quorvane.example/downloads/latest-desktop.json',
    buildMode: 'production',
  })
  const file = { apiBaseUrl: ' https://api.team.example// ', appBaseUrl: 7, mode: 'staging' }
  expect(resolve(file, {})).toMatchObject({
    apiBaseUrl: 'https://api.team.example',
    appBaseUrl: 'https://api.team.example',
    apiHostName: 'api.team.example',
    buildMode: 'staging',
  })
  const env = { QUORVANE_API_BASE_URL: 'http://127.0.0.1:8080/', QUORVANE_BUILD_MODE: ' ' }
  expect(resolve(file, env)).toMatchObject({
    appOrigin: 'http://127.0.0.1:8080',
    apiOrigin: 'http://127.0.0.1:8080',
    buildMode: 'staging',
    relaysReads: true,
  })
})

test('reads are relayed only where the API passes the host', () => {
  const appBaseUrl = 'https://quorvane.example'
  expect(resolve({ appBaseUrl, apiBaseUrl: 'http://127.0.0.1:8080' }, {}).relaysReads).toBe(false)
  const developed = { QUORVANE_DEV_SERVER_URL: 'https://127.0.0.1:5173' }
  expect(resolve({}, developed)).toMatchObject({ relaysReads: false, servesBundle: false })
  expect(resolve({}, developed, true).appOrigin).toBe('https://quorvane.example')
})

test.each(['quorvane.example', 'file:///etc', 'https://user:secret@quorvane.example'])(
  'the address %s is refused with one sentence',
  (address) => {
    for (const name of ['QUORVANE_APP_BASE_URL', 'QUORVANE_API_BASE_URL']) {
      expect(() => resolve({}, { [name]: address })).toThrow('앱 주소가 올바르지 않습니다.')
    }
  },
)

test('a file that cannot be read counts as empty, and only a broken one is reported', () => {
  const folder = mkdtempSync(join(tmpdir(), 'quorvane-configuration-'))
  const file = join(folder, 'desktop-env.json')
  const warnings: string[] = []
  const read = () => readEnvFile(file, (sentence) => warnings.push(sentence))
  expect(read()).toEqual({})
  expect(warnings).toEqual([])
  for (const content of ['{"mode": ', '[]', 'null']) {
    writeFileSync(file, content)
    expect(read()).toEqual({})
  }
  expect(warnings).toHaveLength(3)
  writeFileSync(file, '{"mode":"staging"}')
  expect(read()).toEqual({ mode: 'staging' })
  rmSync(folder, { recursive: true })
})

function resolve(file: object, env: Record<string, string>, isPackaged = false) {
  return resolveConfiguration({ file, env, isPackaged })
}
