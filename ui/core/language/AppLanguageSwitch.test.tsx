import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { stubDesktop } from '../testing/stubDesktop.ts'
import { AppLanguageSwitch } from './AppLanguageSwitch.tsx'

afterEach(() => {
  cleanup()
  stubDesktop(null)
})

it('keeps the language and says so when the host cannot save it', async () => {
  const setAppLanguage = vi.fn().mockRejectedValueOnce(new Error('disk full'))
  stubDesktop({ setAppLanguage })
  render(
    <>
      <AppLanguageSwitch compact />
      <AppLanguageSwitch />
    </>,
  )
  const list = screen.getByRole<HTMLSelectElement>('combobox')
  await act(async () => fireEvent.change(list, { target: { value: 'en' } }))
  expect((await screen.findByRole('alert')).textContent).toMatch('언어 설정을 저장하지 못했습니다.')
  expect(list.value).toBe('ko')

  await act(async () => fireEvent.click(screen.getByRole('button', { name: '영어로 전환' })))
  expect(list.value).toBe('en')
  expect(screen.getByRole('button', { name: 'Switch to Korean' }).textContent).toBe('KO')
})
