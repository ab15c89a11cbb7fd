import { refuseBrowserOffers } from './browserOffers.ts'
import type { Answer, Question } from './messages.ts'

declare const answerQuestion: (answer: string) => void

const STYLE = `
  body { font: 14px system-ui, sans-serif; margin: 24px; color: CanvasText; background: Canvas; color-scheme: light dark }
  h1 { font-size: 15px; margin: 0 0 8px; white-space: pre-wrap }
  p { margin: 0 0 12px; white-space: pre-wrap }
  input { box-sizing: border-box; width: 100%; font: inherit; padding: 6px }
  footer { display: flex; gap: 8px; justify-content: flex-end; margin-top: 20px }
  button { font: inherit; padding: 6px 14px }`

/** Fills the window with the question. */
export function ask(question: Question): void {
  const { title, message, detail, buttons, defaultId, cancelId, path } = question
  document.title = title || 'Quorvane'
  document.head.append(create('style', STYLE))
  const folder = create('input')
  folder.value = path ?? ''
  const choices = buttons.map((text) => create('button', text))
  const footer = create('footer')
  footer.append(...choices)
  document.body.replaceChildren(
    create('h1', message),
    create('p', detail),
    ...(path === undefined ? [] : [folder]),
    footer,
  )
  // Until it is drawn, the window may not know its size.
  requestAnimationFrame(() => {
    resizeBy(0, footer.getBoundingClientRect().bottom + 24 - innerHeight)
  })
  if (path === undefined) choices[defaultId]?.focus()
  else folder.select()
  const answer = (button: number) => {
    const given: Answer = { button, path: folder.value }
    answerQuestion(JSON.stringify(given))
  }
  choices.forEach((choice, button) => {
    choice.onclick = () => answer(button)
  })
  window.addEventListener('keydown', ({ key, target }) => {
    if (key === 'Escape') answer(cancelId)
    if (key === 'Enter' && target === folder) answer(defaultId)
  })
  refuseBrowserOffers()
}

function create<Name extends keyof HTMLElementTagNameMap>(
  name: Name,
  text = '',
): HTMLElementTagNameMap[Name] {
  const element = document.createElement(name)
  element.textContent = text
  return element
}
