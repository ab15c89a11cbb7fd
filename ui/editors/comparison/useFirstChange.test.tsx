import { cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it, vi } from 'vitest'
import { HiddenScreenContext } from '../../core/dialogs/hiddenScreen.ts'
import { aHeader } from '../sheet/sampleVersions.ts'
import { DiffSection, DiffStack, OrderChange } from './marks.tsx'
import { diffHeaders } from './rowKinds.ts'

afterEach(() => {
  cleanup()
  vi.restoreAllMocks()
})

/** Of what is drawn, by its tag; the rest begins at the top. */
function place(tops: Readonly<Record<string, number>>): void {
  vi.spyOn(Element.prototype, 'getBoundingClientRect').mockImplementation(function (this: Element) {
    const isDrawn = !this.closest('[hidden]')
    return new DOMRect(0, isDrawn ? (tops[this.tagName] ?? 0) : 0, 100, isDrawn ? 20 : 0)
  })
}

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
  place({ P: 900 })
  const { rerender } = render(page(false, ''))
  rerender(page(true, ''))
  rerender(page(true, 'review-diff-added'))
  rerender(page(false, 'review-diff-added'))
  expect(screen.getByTestId('box').scrollTop).toBe(900)
})

it.each([
  ['at the title over it', 700, 684],
  ['at the change alone where both have no room', 500, 800],
])('opens %s', (_, title, scrollTop) => {
  const headers = [aHeader('A'), aHeader('B')]
  place({ H4: title, P: 900 })
  vi.spyOn(Element.prototype, 'clientHeight', 'get').mockReturnValue(400)
  render(
    <div data-testid="box" style={{ overflowY: 'auto' }}>
      <DiffStack>
        <DiffSection title="Headers">
          <OrderChange entries={diffHeaders(headers, headers.toReversed())} />
        </DiffSection>
      </DiffStack>
    </div>,
  )
  expect(screen.getByTestId('box').scrollTop).toBe(scrollTop)
})
