import {
  act,
  cleanup,
  createEvent,
  fireEvent,
  render,
  screen,
  waitFor,
  within,
} from '@testing-library/react'
import { afterEach, beforeEach, describe, expect, it, vi } from 'vitest'
import { setAppLanguage } from '../language/languageStore.ts'
import { translate } from '../language/translate.ts'
import { DecisionDialogHost } from './DecisionDialogHost.tsx'
import { confirmAction, promptForText, showAlert } from './decisionQueue.ts'

const queryDialog = () => screen.queryByRole('alertdialog') ?? screen.queryByRole('dialog')
const findDialog = () =>
  waitFor(() => {
    const dialog = queryDialog()
    if (!dialog?.contains(document.activeElement)) throw new Error('no dialog has the focus')
    return dialog
  })

/** Gives false when the key was kept from doing what it does by itself. */
const press = (key: string, more: KeyboardEventInit = {}) =>
  fireEvent.keyDown(document.activeElement ?? document.body, { key, ...more })

const click = async (name: string) =>
  fireEvent.click(within(await findDialog()).getByRole('button', { name }))

beforeEach(() => {
  document.documentElement.style.setProperty('--ui-motion-exit', '0s')
  render(
    <>
      <button type="button">page</button>
      <DecisionDialogHost />
    </>,
  )
  screen.getByText('page').focus()
})

afterEach(async () => {
  cleanup()
  document.documentElement.removeAttribute('style')
  await setAppLanguage('ko')
})

describe('the queue', () => {
  it('shows one question after the other; an answer comes when the next one is on screen', async () => {
    const answers: string[] = []
    for (const name of ['A?', 'B?', 'C?']) {
      void confirmAction(name).then((answer) => {
        answers.push(`${name} ${answer}, then ${queryDialog()?.querySelector('p')?.textContent}`)
      })
    }
    await click('확인')
    await click('취소')
    await click('확인')
    await waitFor(() => expect(answers).toHaveLength(3))
    expect(answers).toEqual(['A? true, then B?', 'B? false, then C?', 'C? true, then undefined'])
  })

  it.each([
    { ask: () => promptForText('이름'), fill: '새 이름', answer: '새 이름', refusal: null },
    {
      ask: () =>
        promptForText('형식', '', {
          choices: [
            { value: 'json', label: 'JSON' },
            { value: 'xml', label: 'XML' },
          ],
        }),
      fill: 'xml',
      answer: 'xml',
      refusal: null,
    },
    { ask: () => promptForText('복사', 'abc', { readOnly: true }), answer: 'abc', refusal: null },
    { ask: () => showAlert('알림'), answer: undefined, refusal: undefined },
    { ask: () => confirmAction('계속?'), answer: true, refusal: false },
  ])('answers with $answer when accepted and $refusal when refused', async (row) => {
    const accepted = row.ask()
    const dialog = await findDialog()
    if (row.fill) {
      fireEvent.change(document.activeElement as Element, { target: { value: row.fill } })
    }
    fireEvent.submit(dialog.querySelector('form') as HTMLFormElement)
    expect(await accepted).toBe(row.answer)

    const refused = row.ask()
    await findDialog()
    press('Escape')
    expect(await refused).toBe(row.refusal)
  })
})

describe('the wording', () => {
  it.each([
    ['이 헤더를 삭제할까요?', '삭제 확인', '삭제', 'danger'],
    ['입력한 JSON을 모두 지울까요?', '지우기 확인', '지우기', 'danger'],
    ['저장하지 않은 변경사항이 있습니다.\n최근 작업에서 닫을까요?', '닫기 확인', '닫기', 'primary'],
    ['계속할까요?', '작업 확인', '확인', 'primary'],
    ['문서 1건을 일괄 배포할까요?\n- 회원 삭제 v1', '배포 확인', '배포', 'primary'],
  ])('%s', async (message, title, verb, style) => {
    void confirmAction(message)
    const dialog = await findDialog()
    expect(dialog).toHaveProperty('ariaModal', 'true')
    expect(within(dialog).getByRole('heading').textContent).toBe(title)
    expect(within(dialog).getByRole('button', { name: verb }).className).toContain(style)
    await click('취소')
  })

  it('is the same for the English text of a question', async () => {
    await act(() => setAppLanguage('en'))
    void confirmAction(translate('이 헤더를 삭제할까요?'))
    const dialog = within(await findDialog())
    dialog.getByRole('heading', { name: 'Delete?' })
    const button = dialog.getByRole('button', { name: 'Delete' })
    expect(button.className).toContain('danger')
    await click('Cancel')
  })

  it('does not follow the names in a question', async () => {
    void confirmAction(translate('{0} 목록을 읽지 못했습니다.', { 0: '승인 후 삭제' }))
    const dialog = await findDialog()
    expect(within(dialog).getByRole('button', { name: '확인' }).className).toContain('primary')
    await click('취소')
  })

  it('splits an alert into title and text', async () => {
    void showAlert('첫 줄\n둘째 줄\n셋째 줄')
    const dialog = await findDialog()
    expect(within(dialog).getByRole('heading').textContent).toBe('첫 줄')
    expect(dialog.querySelector('p')?.textContent).toBe('둘째 줄\n셋째 줄')
    await click('확인')
  })
})

describe('the keyboard', () => {
  it('stays inside the dialog and goes back to where it was', async () => {
    void confirmAction('계속?')
    const dialog = await findDialog()
    const [cancel, primary] = within(dialog).getAllByRole('button')
    expect(document.activeElement).toBe(primary)
    press('Tab')
    expect(document.activeElement).toBe(cancel)
    press('Tab', { shiftKey: true })
    expect(document.activeElement).toBe(primary)

    const pageListener = vi.fn()
    document.addEventListener('keydown', pageListener)
    press('Escape')
    document.removeEventListener('keydown', pageListener)
    expect(pageListener).not.toHaveBeenCalled()
    await waitFor(() => expect(queryDialog()).toBeNull())
    expect(document.activeElement).toBe(screen.getByText('page'))
  })

  it.each([showAlert, confirmAction])(
    'gives no answer to %o with the next key of a text',
    async (ask) => {
      const field = document.body.appendChild(document.createElement('input'))
      field.focus()
      void ask('알림')
      const dialog = await findDialog()
      expect(document.activeElement).toBe(dialog)
      await click('확인')
      await waitFor(() => expect(document.activeElement).toBe(field))
      field.remove()
    },
  )

  it('gives no answer at the end of a word', async () => {
    const answer = confirmAction('저장하지 않고 이동할까요?')
    const button = await findDialog().then(() => document.activeElement as Element)
    const now = performance.now()
    /** False when the key is kept from the button. */
    const pressAt = (time: number, key: string, modifiers: KeyboardEventInit = {}) => {
      const event = createEvent.keyDown(button, { key, ...modifiers })
      Object.defineProperty(event, 'timeStamp', { value: now + time })
      return fireEvent(button, event)
    }
    // Changes to Korean letters.
    expect(pressAt(1000, ' ', { shiftKey: true })).toBe(false)
    pressAt(2000, 'a')
    expect([pressAt(3400, 'Enter'), pressAt(3600, 'Enter')]).toEqual([false, true])
    pressAt(4000, 'c', { ctrlKey: true })
    expect(pressAt(4100, 'Enter')).toBe(true)
    // Whoever looks for the other button has read the question.
    pressAt(5000, 'a')
    press('Tab')
    expect(pressAt(5100, 'Enter')).toBe(true)
    press('Escape')
    expect(await answer).toBe(false)
  })

  it('leaves Enter and Escape to a Korean composition', async () => {
    const answer = promptForText('이름', '기본')
    await findDialog()
    expect(press('Enter', { isComposing: true })).toBe(false)
    press('Escape', { isComposing: true })
    expect(queryDialog()).not.toBeNull()
    expect(press('Enter')).toBe(true)
    press('Escape')
    expect(await answer).toBeNull()
  })
})

it('fades out before it goes, out of reach meanwhile', async () => {
  document.documentElement.style.setProperty('--ui-motion-exit', '.05s')
  void showAlert('알림')
  await click('확인')
  const backdrop = await waitFor(() => {
    const closing = document.querySelector('[data-motion-state="closing"]')
    if (!closing) throw new Error('not closing')
    return closing
  })
  expect(backdrop.getAttribute('aria-hidden')).toBe('true')
  expect(backdrop.hasAttribute('inert')).toBe(true)
  await waitFor(() => expect(backdrop.isConnected).toBe(false))
})
