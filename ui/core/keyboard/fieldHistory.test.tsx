import { afterEach, beforeAll, beforeEach, expect, it, vi } from 'vitest'
import { installFieldHistory } from './fieldHistory.ts'

const OPTIONS = { bubbles: true, cancelable: true }

let field: HTMLInputElement

beforeAll(installFieldHistory)
beforeEach(() => {
  vi.useFakeTimers()
  document.body.innerHTML = '<input /><input id="other" /><button></button>'
  field = document.querySelector('input') as HTMLInputElement
  field.focus()
})
afterEach(() => {
  vi.useRealTimers()
})

const select = (start: number, end: number) => () => field.setSelectionRange(start, end)
/** As the browser does it, at the caret. */
const edit =
  (inputType: string, ...texts: readonly string[]) =>
  () => {
    for (const text of texts) {
      field.dispatchEvent(new InputEvent('beforeinput', { ...OPTIONS, inputType, data: text }))
      field.setRangeText(text, field.selectionStart ?? 0, field.selectionEnd ?? 0, 'end')
      field.dispatchEvent(new InputEvent('input', { ...OPTIONS, inputType }))
    }
  }
const type = (text: string) => edit('insertText', ...text)
const pause = () => vi.advanceTimersByTime(800)
/** The last syllable in its steps. */
const compose =
  (...steps: readonly string[]) =>
  () => {
    for (const text of steps) {
      edit('insertCompositionText', text)()
      select(field.value.length - 1, field.value.length)()
    }
  }
/** Letter by letter, by the Backspace key. */
const erase =
  (...steps: readonly string[]) =>
  () => {
    for (const text of steps) {
      const { length } = field.value
      select(length, length)()
      const key = { ...OPTIONS, code: 'Backspace', isComposing: true }
      field.dispatchEvent(new KeyboardEvent('keydown', key))
      select(length - 1, length)()
      edit('insertCompositionText', text)()
    }
  }
const begin = () => {
  select(field.value.length, field.value.length)()
  field.dispatchEvent(new CompositionEvent('compositionstart', OPTIONS))
}

function press(key: string, shiftKey = false): string {
  const focused = document.activeElement ?? document.body
  focused.dispatchEvent(new KeyboardEvent('keydown', { ...OPTIONS, key, shiftKey, ctrlKey: true }))
  return field.value
}

it.each<[string, (() => void)[], string[]]>([
  ['what is typed on', [type('abc')], ['']],
  ['what came after a pause', [type('ab'), pause, type('c')], ['ab', '']],
  ['what came after a step of the caret', [type('ab'), select(0, 0), type('c')], ['ab', '']],
  ['a paste', [type('a'), edit('insertFromPaste', 'b'), type('c')], ['ab', 'a', '']],
  ['a cut', [type('ab'), select(0, 1), edit('deleteByCut', '')], ['ab', '']],
  [
    'text that was dragged',
    [type('ab'), select(0, 1), edit('deleteByDrag', ''), select(1, 1), edit('insertFromDrop', 'a')],
    ['ab', ''],
  ],
  [
    'whole syllables',
    [begin, compose('하'), pause, compose('한'), begin, compose('글')],
    ['한', ''],
  ],
  [
    'what came after one that the input method takes out in the end and puts in again',
    [begin, compose('하', '한'), pause, compose(''), type('한'), begin, compose('그', '글')],
    ['한', ''],
  ],
  [
    'a letter that was erased in a syllable',
    [begin, compose('하', '한'), erase('하'), select(0, 1), compose(''), type('하')],
    ['한', ''],
  ],
  ['an erased syllable', [begin, compose('하', '한'), erase('하', 'ㅎ', '')], ['한', '']],
])('an undo takes back %s, and a redo brings it again', (_, actions, befores) => {
  // As the name of a category does, which is stored then.
  field.onblur = () => field.remove()
  for (const act of actions) act()
  const texts = [field.value, ...befores]
  for (const text of [...befores, '']) expect(press('z')).toBe(text)
  for (const text of texts.toReversed().slice(1)) expect(press('Z', true)).toBe(text)
  expect(press('ㅋ')).toBe(texts[1])
})

it.each(['#other', 'button'])(
  'an undo changes no text beside %s that has the focus',
  (selector) => {
    const other = document.querySelector<HTMLElement>(selector)
    const choose = (asked: Element | null) =>
      asked?.dispatchEvent(new InputEvent('beforeinput', { ...OPTIONS, inputType: 'historyUndo' }))
    type('a')()
    other?.focus()
    expect(press('z')).toBe('a')
    // From a menu, the browser asks the text that was edited last.
    expect(choose(field)).toBe(false)
    expect(field.value).toBe('a')
    field.focus()
    choose(other)
    expect(field.value).toBe('')
  },
)

it('goes on behind the text that a redo has brought again', () => {
  type('ab')()
  field.select()
  for (const key of ['z', 'y']) press(key)
  type('c')()
  expect(field.value).toBe('abc')
})

it('what follows an undo that had nothing to take back can be taken back', () => {
  field.value = 'a'
  field.dispatchEvent(new InputEvent('beforeinput', { ...OPTIONS, inputType: 'insertLineBreak' }))
  press('z')
  type('b')()
  expect([field.value, press('z')]).toEqual(['ab', 'a'])
})

it('corrected text can be taken back, and nothing once the text has come from elsewhere', () => {
  field.addEventListener('input', () => {
    field.value = field.value.toUpperCase()
  })
  for (const act of [type('ab'), pause, edit('deleteContentBackward', ''), type('c')]) act()
  expect([press('z'), press('z')]).toEqual(['AB', ''])
  type('d')()
  expect([press('y'), press('z')]).toEqual(['D', ''])
  field.value = 'new'
  expect([press('z'), press('y')]).toEqual(['new', 'new'])
})
