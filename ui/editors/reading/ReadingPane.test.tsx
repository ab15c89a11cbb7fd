import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { ApiError } from '../../core/http/apiError.ts'
import { SAMPLE_DOCUMENTS } from '../sheet/samplePublished.ts'
import { ReadingPane } from './ReadingPane.tsx'
import type { ReadingSelection } from './readingSource.ts'
import { SharedCategoryWorkspace } from './SharedCategoryWorkspace.tsx'
import { type OpenReading, useReadingPane } from './useReadingPane.ts'

afterEach(cleanup)

const chosen = (id: number, sourceVersionId = 1): ReadingSelection => ({
  kind: 'document',
  id,
  sourceVersionId,
})
const versionsOf = (publishedDocumentId: number) => ({ publishedDocumentId, versions: [] })
const titled = (title: string) => ({ ...SAMPLE_DOCUMENTS[0], title })
const heading = () => screen.queryByRole('heading', { level: 1 })?.textContent
const alert = () => screen.queryByRole('alert')?.textContent

interface PageProps {
  readonly sourceKey: string
  readonly selection: ReadingSelection
  readonly refreshKey: number
  readonly read: () => Promise<never>
  readonly onDrawn: (reading: OpenReading) => void
}

function Page({ sourceKey, selection, refreshKey, read, onDrawn }: PageProps) {
  const source = { key: sourceKey, readDocument: read, readCategory: read, readVersions: read }
  const reading = useReadingPane(source, selection, refreshKey)
  onDrawn(reading)
  return (
    <ReadingPane
      reading={reading}
      placeholder={null}
      loadingText="Loading"
      failureText="Failed"
      place="workspace"
      surround={({ title }) => ({ strip: <h1>{title}</h1> })}
      renderCategory={(category) => (
        <SharedCategoryWorkspace category={category} workspaceName="Team" documentCount={0} />
      )}
    />
  )
}

/** The pane over a source whose reads wait until the test settles them, by their number. */
function open(selection: ReadingSelection) {
  const reads: { give: (answer: never) => void; fail: (failure: unknown) => void }[] = []
  const read = () => new Promise<never>((give, fail) => reads.push({ give, fail }))
  const seen = {} as { reading: OpenReading }
  const onDrawn = (reading: OpenReading) => Object.assign(seen, { reading })
  let inputs = { selection, sourceKey: 'workspace:7', refreshKey: 0, read, onDrawn }
  const { rerender } = render(<Page {...inputs} />)
  return {
    reads,
    seen,
    set: (changes: Partial<typeof inputs>) => {
      inputs = { ...inputs, ...changes }
      rerender(<Page {...inputs} />)
    },
    give: (number: number, answer: object) => act(async () => reads[number]?.give(answer as never)),
    fail: (number: number, status: number) =>
      act(async () => reads[number]?.fail(new ApiError(`Status ${status}`, status, '/api'))),
  }
}

it('keeps the document and its open sections through reloads, until one is refused', async () => {
  const { seen, set, give, fail } = open(chosen(1))
  screen.getByText('Loading')
  await give(0, titled('Orders'))
  const first = seen.reading.document.value
  fireEvent.click(screen.getByRole('button', { name: '응답 본문' }))

  set({ refreshKey: 1 })
  expect(screen.queryByText('Loading')).toBeNull()
  await give(1, titled('Orders'))
  expect(seen.reading.document.value).toBe(first)

  set({ refreshKey: 2 })
  await fail(2, 500)
  expect([heading(), alert()]).toEqual(['Orders', 'Status 500다시 시도'])
  fireEvent.click(screen.getByRole('button', { name: '다시 시도' }))
  await give(3, titled('Renamed'))
  expect([heading(), alert()]).toEqual(['Renamed', undefined])
  screen.getByRole('button', { name: '응답 본문', expanded: true })

  set({ refreshKey: 3 })
  await fail(4, 403)
  expect([heading(), alert()]).toEqual([undefined, 'Status 403다시 시도'])
})

it('reads again, once, when the list names another version', async () => {
  const { reads, set, give } = open(chosen(1, 10))
  await give(0, titled('v1'))
  set({ selection: chosen(1, 10) })
  set({ selection: chosen(1, 11) })
  await give(1, { ...titled('v3'), sourceVersionId: 12 })
  expect([heading(), reads.length]).toEqual(['v3', 2])
})

it.each([
  ['document', { selection: chosen(2) }],
  ['source', { sourceKey: 'workspace:8' }],
])('shows no text and no comparison under another %s', async (_, change) => {
  const { seen, set, give } = open(chosen(1))
  await give(0, titled('First'))
  act(() => seen.reading.openComparison())
  expect(seen.reading.comparison?.isLoading).toBe(true)

  set(change)
  await give(1, versionsOf(1))
  expect([heading(), seen.reading.comparison]).toEqual([undefined, null])
  await give(2, titled('Second'))
  act(() => seen.reading.openComparison())
  await give(3, versionsOf(2))
  expect([heading(), seen.reading.comparison?.value]).toEqual(['Second', versionsOf(2)])
})

it('never says of a category that it has no settings before it was read', async () => {
  const node = { key: 'Orders', name: 'Orders', path: ['Orders'], children: [], documents: [] }
  const { give, fail } = open({ kind: 'category', node })
  const emptyTexts = () => screen.queryAllByText(/아직 없습니다/).length
  screen.getByText('카테고리 정보를 불러오는 중입니다.')
  await fail(0, 500)
  expect([heading(), alert(), emptyTexts()]).toEqual(['Orders', 'Status 500다시 시도', 0])
  fireEvent.click(screen.getByRole('button', { name: '다시 시도' }))
  await give(1, { baseUrl: null, categoryHeaders: [], guideContent: ' ' })
  expect([alert(), emptyTexts()]).toEqual([undefined, 2])
})
