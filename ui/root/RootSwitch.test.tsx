import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { GUIDE_ARTICLES_BY_ID } from '../../site/content/guides/index.ts'
import { LANDING_PAGES_BY_ID } from '../../site/content/topics/index.ts'
import { replaceLocation } from '../core/routes/history.ts'
import { RootSwitch } from './RootSwitch.tsx'

afterEach(() => {
  cleanup()
  replaceLocation('/')
})

const TOKEN = 'x'.repeat(24)

it.each([
  ['/blog/first-post/', '글을 찾을 수 없습니다.'],
  [`/public/orders/${TOKEN}`, '공개 링크를 준비하고 있습니다'],
  [`/demo#/public/${TOKEN}`, '공개 링크를 준비하고 있습니다'],
  [`/public/orders/${TOKEN.slice(5)}`, '공개 문서를 열 수 없습니다'],
  ['/invite/abc', '워크스페이스 초대는 앱에서 확인하세요.'],
  ['/invite/abc#/received-shared?email=a@b.example', '공유받은 문서는 앱에서 확인하세요.'],
  ['/legal/refund', '환불 및 해지 안내'],
  ['/security', 'API 명세를 맡기기 전에 확인해야 할 보안 기준'],
  ['/git-integration', 'Git에 Push하면 내부 API 문서가 따라옵니다.'],
  ['/guides/ai-openapi-import', GUIDE_ARTICLES_BY_ID['ai-openapi-import'].title],
  ['/api-public-link', LANDING_PAGES_BY_ID['api-public-link'].heroTitle],
  ['/tools/developer-tools', 'JSON / SQL Formatter'],
  ['/tools/json-formatter', 'JSON 정리 도구'],
  ['/tools/sql-formatter', 'SQL 정리 도구'],
])('%s shows %j in a browser', async (address, heading) => {
  replaceLocation(address)
  render(<RootSwitch />)
  expect((await screen.findByRole('heading', { level: 1 })).textContent).toBe(heading)
})

it('gives a legal page that the hash names its own address, since links to sections need the hash', async () => {
  replaceLocation('/#/legal/terms')
  render(<RootSwitch />)
  await screen.findByRole('heading', { level: 1, name: '이용약관' })
  expect(window.location.pathname + window.location.hash).toBe('/legal/terms')
})

it.each([
  ['/#/demo', '/demo'],
  ['/demo/#/drafts', '/demo#drafts'],
  ['/demo?menu=1#x', '/demo?menu=1#x'],
])('the demo at %s moves to %s', (address, expected) => {
  render(<RootSwitch />)
  act(() => replaceLocation(address))
  const { pathname, search, hash } = window.location
  expect(pathname + search + hash).toBe(expected)
})
