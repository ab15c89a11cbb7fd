import { openSearchPanel, search, searchKeymap } from '@codemirror/search'
import { EditorState, type Extension } from '@codemirror/state'
import { type Command, type EditorView, keymap, ViewPlugin } from '@codemirror/view'
import { translate } from '../language/translate.ts'

/** The search panel at the top, and its keys. */
export const searchSupport: Extension = [
  search({ top: true }),
  keymap.of([
    { key: 'Mod-f', run: openSearchPanelFocused, scope: 'editor search-panel' },
    ...searchKeymap.filter(({ key }) => key !== 'Mod-f'),
  ]),
]

/** The words of the panel in the language of the moment. */
export function searchPhrases(): Extension {
  return EditorState.phrases.of({
    Find: translate('찾기'),
    Replace: translate('바꾸기'),
    next: translate('다음'),
    previous: translate('이전'),
    all: translate('전체'),
    replace: translate('바꾸기'),
    'replace all': translate('모두 바꾸기'),
    close: translate('닫기'),
    'match case': translate('대소문자 구분'),
    regexp: translate('정규식'),
    'by word': translate('단어 단위'),
    'Go to line': translate('줄 번호로 이동'),
    go: translate('이동::place'),
  })
}

/** Takes Ctrl+F and Cmd+F for this editor wherever the focus is, as long as it can be seen. */
export const findShortcutCapture: Extension = ViewPlugin.define((view) => {
  const openSearch = (event: KeyboardEvent) => {
    const isFind =
      // On macOS the key is "ㄹ" while Korean is being written.
      /^[fㄹ]$/i.test(event.key) &&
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
