import { Extension } from '@tiptap/core'
import { closeHistory } from '@tiptap/pm/history'
import type { Node } from '@tiptap/pm/model'
import { Plugin } from '@tiptap/pm/state'

/** As long as the pause that ends an undo step elsewhere. */
const PAUSE_MS = 500

/**
 * The history joins all edits of a syllable, whatever pause lies between them, and what follows at once: one undo
 * would take back whole pages. Some input methods also end each syllable by taking it out and putting it in again.
 * The step then ends only when it is back in: an undo of taking it out and in alone would change nothing.
 */
export const pauseInSyllable = Extension.create({
  name: 'pauseInSyllable',
  addProseMirrorPlugins() {
    let changedAt = 0
    let isSyllableOut = false
    let lastPaused: Node | null = null
    return [
      new Plugin({
        props: {
          handleDOMEvents: {
            compositionupdate(view, { data }) {
              const hasPaused = Date.now() - changedAt > PAUSE_MS
              isSyllableOut = hasPaused && data === ''
              if (hasPaused && !isSyllableOut) {
                lastPaused = view.state.doc
                view.dispatch(closeHistory(view.state.tr))
              }
              return false
            },
          },
        },
        appendTransaction(_, before, { doc, tr }) {
          if (doc !== before.doc) changedAt = Date.now()
          if (!isSyllableOut || doc.content.size <= before.doc.content.size) return null
          isSyllableOut = false
          // All since then has come to nothing.
          return lastPaused?.eq(doc) ? null : closeHistory(tr)
        },
      }),
    ]
  },
})
