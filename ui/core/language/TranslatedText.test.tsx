import { act, render } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { setAppLanguage } from './languageStore.ts'
import { TranslatedText } from './TranslatedText.tsx'

afterEach(() => act(() => setAppLanguage('ko')))

it.each([
  ['{0} 접기', {}, '<b>1</b> 접기', 'Collapse <b>1</b>'],
  ['{0}개 필드', { 0: 1 }, '<b>1</b>개 필드', '<b>1</b> field'],
  ['{0} · {1}', { 1: '{0}' }, '<b>1</b> · {0}', '<b>1</b> · {0}'],
])('puts an element into "%s" in both languages', async (text, values, korean, english) => {
  const { container } = render(
    <TranslatedText text={text} elements={{ 0: <b>1</b> }} values={values} />,
  )
  expect(container.innerHTML).toBe(korean)
  await act(() => setAppLanguage('en'))
  expect(container.innerHTML).toBe(english)
})
