import { render, screen } from '@testing-library/react'
import { expect, it, vi } from 'vitest'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { DiffStack } from './marks.tsx'

it('opens at its first change once it is shown, also if that arrived before', () => {
  const page = (isHidden: boolean, change: string) => (
    <HiddenScreenContext value={isHidden}>
      <div hidden={isHidden} data-testid="box" style={{ overflowY: 'auto' }}>
        <DiffStack>
          <p className={change}>Change</p>
        </DiffStack>
      </div>
    </HiddenScreenContext>
  )
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    const isDrawn = !this.closest('[hidden]')
    return new DOMRect(0, isDrawn && this.tagName === 'P' ? 900 : 0, 100, isDrawn ? 20 : 0)
  })
  const { rerender } = render(page(false, ''))
  rerender(page(true, ''))
  rerender(page(true, 'review-diff-added'))
  rerender(page(false, 'review-diff-added'))
  expect(screen.getByTestId('box').scrollTop).toBe(900)
})
