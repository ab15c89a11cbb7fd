/*
 * Follows both demo buttons of a topic page through a start that fails: clicked, waiting, then
 * ready again with an alert. The start never settles by itself, so the test decides when the
 * failure comes.
 */
import { act, cleanup, fireEvent, render, screen } from '@testing-library/react'
import { afterEach, expect, it } from 'vitest'
import { TopicPage } from './TopicPage.tsx'

afterEach(cleanup)

/**
 * Looks for either label, since the hero's button changes its words while waiting. The pairs come
 * in page order: the hero first, then the closing call.
 */
const demoButtons = () =>
  screen
    .getAllByRole<HTMLButtonElement>('button', { name: /^(실제 화면 보기|데모 준비 중\.\.\.)$/ })
    .map(({ textContent, disabled }) => [textContent, disabled])

it.each([
  ['api-document-writing', 'API 문서 작성 데모를 준비하고 있습니다'],
  ['api-public-link', '파트너 API 운영 데모를 준비하고 있습니다'],
] as const)('%s waits for the demo, and can try again when it fails', async (id, waiting) => {
  // A promise runs its executor at once, so from the click on `fail` is the reject function of
  // that very start.
  let fail = (_error: Error) => {}
  const start = () => new Promise<void>((_resolve, reject) => (fail = reject))
  render(<TopicPage id={id} onDemoStart={start} />)

  // Index 1 is the button of the closing call. The hero's label changes all the same, which shows
  // that both share one state.
  fireEvent.click(screen.getAllByRole('button', { name: '실제 화면 보기' })[1] as HTMLElement)
  await screen.findByText(waiting)
  expect(demoButtons()).toEqual([
    ['데모 준비 중...', true],
    ['실제 화면 보기', true],
  ])

  // act waits until the state updates that follow the rejection are done; without it the checks
  // below could see the old screen.
  await act(async () => fail(new Error('Failed to fetch dynamically imported module')))
  expect(screen.queryByText(waiting)).toBeNull()
  // getByRole accepts exactly one match. The message is on the page twice, but the lower copy is
  // aria-hidden and does not count.
  expect(screen.getByRole('alert').textContent).toContain('데모 화면을 불러오지 못했습니다.')
  expect(demoButtons()).toEqual([
    ['실제 화면 보기', false],
    ['실제 화면 보기', false],
  ])
})
