import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { KeyNamingDialog } from './KeyNamingDialog.tsx'

afterEach(cleanup)

it.each([
  [0, 1, 'snake_case로 바뀔 키 이름이 없습니다.'],
  [250, 200, '외 50개 변경이 적용됩니다.'],
])('previews %i changes in %i rows and says "%s"', (count, rows, sentence) => {
  const changes = Array.from({ length: count }, (_, id) => ({
    id: String(id),
    section: 'a',
    before: 'bC',
    after: 'b_c',
  }))
  const ignore = () => {}
  render(
    <KeyNamingDialog
      target="snake"
      previewItems={changes}
      onTargetChange={ignore}
      onApply={ignore}
      onClose={ignore}
    />,
  )
  expect(document.querySelectorAll('tbody > tr')).toHaveLength(rows)
  expect(screen.queryByText(sentence)).not.toBeNull()
  expect(screen.getByText('snake_case 적용').matches(':disabled')).toBe(count === 0)
})
