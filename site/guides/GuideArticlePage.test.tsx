import { cleanup, fireEvent, render, screen, waitFor } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { GuideArticlePage } from './GuideArticlePage.tsx'

afterEach(() => {
  cleanup()
  vi.unstubAllGlobals()
})

const FAILED = '복사하지 못했습니다. 아래 텍스트를 선택해 직접 복사하세요.'

async function copyWith(clipboard: Pick<Clipboard, 'writeText'>, status: string) {
  vi.stubGlobal('navigator', { clipboard })
  fireEvent.click(screen.getByRole('button', { name: '프롬프트 복사' }))
  await waitFor(() => expect(screen.getByRole('status').textContent).toBe(status))
}

it('copies the prompt that it shows, and says when it could not', async () => {
  render(<GuideArticlePage id="ai-openapi-import" />)
  const shown = screen.getByLabelText('복사 가능한 OpenAPI 작성 프롬프트').textContent
  const writeText = vi.fn(async () => {})

  await copyWith({ writeText }, '프롬프트를 복사했습니다.')
  await copyWith({ writeText: () => Promise.reject(new Error('refused')) }, FAILED)

  expect(writeText.mock.calls).toEqual([[shown]])
  expect(shown).toMatch(/\n\n확인된 API 정보:\n\[여기에 승인된 API 정보를 입력\]$/)
})

it('leads on to the other two guides', () => {
  const { container } = render(<GuideArticlePage id="api-review-and-release" />)
  const links = [...container.querySelectorAll('a[href^="/guides/"]')]
  expect(links.map((link) => link.getAttribute('href'))).toEqual([
    '/guides/ai-openapi-import',
    '/guides/openapi-team-workflow',
  ])
})
