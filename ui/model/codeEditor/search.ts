import { openSearchPanel, search, searchKeymap } from '@codemirror/search'
import type { Extension } from '@codemirror/state'
import { type Command, type EditorView, keymap, ViewPlugin } from '@codemirror/view'

/** The search panel at the top, and its keys. */
export const searchSupport: Extension = [
  search({ top: true }),
  keymap.of([
    { key: 'Mod-f', run: openSearchPanelFocused, scope: 'editor search-panel' },
    ...searchKeymap.filter(({ key }) => key !== 'Mod-f'),
  ]),
]

/** Takes Ctrl+F and Cmd+F for this editor wherever the focus is, as long as it can be seen. */
export const findShortcutCapture: Extension = ViewPlugin.define((view) => {
  const openSearch = (event: KeyboardEvent) => {
    const isFind =
      event.key.toLowerCase() === 'f' &&
      (event.ctrlKey || event.metaKey) &&
      !event.altKey &&
      !event.shiftKey
    if (!isFind || event.defaultPrevented || !view.dom.checkVisibility()) return
    event.preventDefault()
    view.focus()
    openSearchPanelFocused(view)
  }
  window.addEventListener('keydown', openSearch, true)
  return { destroy: () => window.removeEventListener('keydown', openSearch, true) }
})

/** Typing then replaces the last search. */
function openSearchPanelFocused(view: EditorView): ReturnType<Command> {
  openSearchPanel(view)
  requestAnimationFrame(() => {
    const field = view.dom.querySelector<HTMLInputElement>('.cm-search [main-field]')
    field?.focus()
    field?.select()
  })
  return true
}
