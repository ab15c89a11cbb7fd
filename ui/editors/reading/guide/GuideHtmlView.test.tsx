import { render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { GuideHtmlView } from './GuideHtmlView.tsx'

it('is shown as markup, or not at all', () => {
  const { container, rerender } = render(<GuideHtmlView content="**a**" className="b" />)
  expect(container.innerHTML).toBe(
    '<div class="guide-markup-content b"><p><strong>a</strong></p></div>',
  )
  rerender(<GuideHtmlView content="<p> </p>" />)
  expect(container.innerHTML).toBe('')
})
