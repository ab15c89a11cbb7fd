import { Extension, InputRule, isNodeActive, wrappingInputRule } from '@tiptap/core'
import { OrderedList } from '@tiptap/extension-list'
import { undo } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { type EditorState, Plugin, PluginKey } from '@tiptap/pm/state'

/** A number begins a list only in a plain paragraph: headings and items have numbers and dates of their own. */
export const numberedList = OrderedList.extend({
  addInputRules() {
    const { find, handler } = wrappingInputRule({
      find: /^([1-9]\d{0,2})\. $/,
      type: this.type,
      getAttributes: ([, number]) => ({ start: Number(number) }),
      joinPredicate: ([, number], list) => list.childCount + list.attrs.start === Number(number),
    })
    const rule = new InputRule({
      find,
      handler(typed) {
        const { selection, tr } = typed.state
        const isPlain = selection.$from.parent.type.name === 'paragraph'
        if (!isPlain || isNodeActive(typed.state, 'listItem')) return null
        tr.setMeta(listJustBegun, true)
        return handler(typed)
      },
    })
    return [rule]
  },
  // In place of the library's, which reads pasted lines as lists.
  addProseMirrorPlugins: () => [takeListBack],
})

const listJustBegun = new PluginKey<boolean>('listJustBegun')

/** A digit right behind the number shows that both belong to a date or an amount. */
const takeListBack = new Plugin<boolean>({
  key: listJustBegun,
  state: {
    init: () => false,
    apply: (tr, is) => tr.getMeta(listJustBegun) ?? (is && !tr.docChanged && !tr.selectionSet),
  },
  props: {
    handleTextInput(view, _from, _to, text) {
      const { storedMarks } = view.state
      if (!listJustBegun.getState(view.state) || !/^\d$/.test(text)) return false
      // So that no later undo brings a list which was never wanted.
      undo(view.state, view.dispatch)
      view.dispatch(view.state.tr.setStoredMarks(storedMarks).insertText(text))
      return true
    },
  },
})

/** A sign that the line has already would begin a list in the list, or a quote in the quote. */
export const signsOnce = Extension.create({
  name: 'signsOnce',
  // Before the rules that would begin those.
  priority: 1000,
  addInputRules: () => [
    new InputRule({
      find: /^\s*([-+*>]|\d+\.) $/,
      handler({ state, range, match: [, sign = ''] }) {
        if (!hasSign(state, sign)) return null
        state.tr.delete(range.from, range.to)
      },
    }),
  ],
})

function hasSign(state: EditorState, sign: string): boolean {
  if (sign === '>') return isNodeActive(state, 'blockquote')
  const { $from } = state.selection
  const list: Node | undefined = $from.node(-2)
  // Further paragraphs of an item stand below its sign.
  if ($from.index(-1) > 0) return false
  switch (list?.type.name) {
    case 'bulletList':
      return !/\d/.test(sign)
    case 'orderedList':
      return sign === `${list.attrs.start + $from.index(-2)}.`
    default:
      return false
  }
}
