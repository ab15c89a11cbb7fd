import { act, cleanup, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { Tree, TreeRow } from './Tree.tsx'
import { TreeRuns } from './TreeRuns.tsx'

afterEach(cleanup)

const TITLES = Array.from({ length: 50 }, (_, place) => `row ${place}`)

const treeOf = (titles: readonly string[]) => (
  <Tree label="rows" shownCount={titles.length}>
    <TreeRuns items={titles}>
      {(run) =>
        run.map((title) => (
          <TreeRow key={title} title={title} depth={0} indent={0} onSelect={() => {}} />
        ))
      }
    </TreeRuns>
  </Tree>
)

it.each([
  ['keeps the focus', false],
  ['takes none back that had left it', true],
])('a row that a new one pushes into the next run %s', async (_, hasLeft) => {
  const lastRow = () => screen.getByRole('button', { name: 'row 49' })
  const { rerender } = render(treeOf(TITLES))
  await act(async () => {
    lastRow().focus()
    if (hasLeft) lastRow().blur()
  })
  await act(async () => rerender(treeOf(['new', ...TITLES])))
  expect(document.activeElement).toBe(hasLeft ? document.body : lastRow())
})
