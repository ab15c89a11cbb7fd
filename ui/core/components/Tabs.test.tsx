import { cleanup, fireEvent, render, screen } from '@testing-library/react'
import { useState } from 'react'
import { afterEach, expect, it } from 'vitest'
import { TabPanel, Tabs } from './Tabs.tsx'

afterEach(cleanup)

function Example() {
  const [active, setActive] = useState('a')
  return (
    <>
      <Tabs
        label="tabs"
        panelId="panel"
        tabs={[
          { id: 'a', label: 'A' },
          { id: 'b', label: 'B', disabled: true },
          { id: 'c', label: 'C' },
        ]}
        active={active}
        onChange={setActive}
      />
      <TabPanel id="panel" active={active}>
        {active}
      </TabPanel>
    </>
  )
}

it('is one stop for the Tab key; the arrow keys choose, wrap around and skip disabled tabs', () => {
  render(<Example />)
  screen.getByRole('tab', { name: 'A' }).focus()
  const seen = ['ArrowRight', 'ArrowRight', 'ArrowLeft', 'Home', 'End', 'x'].map((key) => {
    fireEvent.keyDown(document.activeElement as Element, { key })
    return document.activeElement?.textContent
  })
  expect(seen).toEqual(['C', 'A', 'C', 'A', 'C', 'C'])
  expect(screen.getAllByRole('tab').map((tab) => tab.tabIndex)).toEqual([-1, -1, 0])
  expect(screen.getByRole('tabpanel', { name: 'C' }).textContent).toBe('c')
})
