import { beforeAll, beforeEach, expect, it } from 'vitest'
import { installPressGuard } from './pressGuard.ts'

let pressed = ''

beforeAll(installPressGuard)
beforeEach(() => {
  pressed = ''
  document.body.innerHTML =
    '<button id="a"><i></i></button><button id="b"></button><input id="t" /><input id="c" type="checkbox" /><p></p>'
  for (const control of document.querySelectorAll('[id]')) {
    for (const type of ['click', 'keydown']) {
      control.addEventListener(type, () => {
        pressed += control.id
      })
    }
  }
})

function send(selector: string, event: Event, time = 0): void {
  Object.defineProperty(event, 'timeStamp', { value: time })
  document.querySelector(selector)?.dispatchEvent(event)
}

const OPTIONS = { bubbles: true, cancelable: true }

it.each<[string, string, ...[selector: string, time: number][]]>([
  ['the next control', 'a', ['#a', 0], ['#b', 120], ['#b', 400]],
  ['the next control, more slowly', 'aba', ['#a', 0], ['#b', 310], ['#a', 620]],
  ['the same control', 'aaa', ['#a', 0], ['#a i', 90], ['#a', 180]],
  ['a text', 'at', ['#a', 0], ['#t', 90]],
  ['a check box', 'a', ['#a', 0], ['#c', 90]],
  ['a control that came to a blank spot', '', ['p', 0], ['#a', 90]],
])('a quick second press on %s: "%s"', (_, arrived, ...presses) => {
  for (const [index, [selector, time]] of presses.entries()) {
    for (const type of ['mousedown', 'click']) {
      send(selector, new MouseEvent(type, { ...OPTIONS, detail: index + 1 }), 1000 + time)
    }
  }
  expect(pressed).toBe(arrived)
})

it('a held key presses only where it went down, a script wherever it likes', () => {
  const press = (selector: string, key: string, repeat: boolean) =>
    send(selector, new KeyboardEvent('keydown', { ...OPTIONS, key, repeat }))
  for (const key of ['Enter', ' ', 'ArrowDown']) {
    press('#a', key, false)
    press('#a', key, true)
    press('#b', key, true)
  }
  expect(pressed).toBe('aaaaaab')
  document.querySelector<HTMLElement>('#b')?.click()
  expect(pressed).toBe('aaaaaabb')
})
