import { isolateHistory, undo } from '@codemirror/commands'
import type { Extension, Text } from '@codemirror/state'
import { type EditorView, ViewPlugin, type ViewUpdate } from '@codemirror/view'

export interface PasteRule {
  /** Null leaves the text as it was pasted. */
  readonly format: (pasted: string) => Promise<string | null>
  readonly onFormatted: () => void
}

interface Paste {
  from: number
  to: number
  /** The document right after the paste. */
  readonly doc: Text
}

/** Pasted text goes in at once. Its formatted form takes its place later, unless that was edited. */
export function pasteFormatting(rule: PasteRule): Extension {
  return ViewPlugin.define((view) => {
    let waiting: Paste | null = null

    async function formatLater(paste: Paste, text: string) {
      waiting = paste
      const formatted = await rule.format(text)
      if (waiting !== paste || !formatted) return
      waiting = null
      replacePaste(view, paste, formatted)
      rule.onFormatted()
    }

    return {
      update({ changes, docChanged, state, transactions }: ViewUpdate) {
        if (!docChanged) return
        if (transactions.some((transaction) => transaction.isUserEvent('input.paste'))) {
          waiting = null
          changes.iterChanges((_from, _to, from, to, inserted) => {
            const text = inserted.toString()
            if (text.trim()) void formatLater({ from, to, doc: state.doc }, text)
          })
        } else if (waiting && changes.touchesRange(waiting.from, waiting.to)) {
          waiting = null
        } else if (waiting) {
          waiting.from = changes.mapPos(waiting.from)
          waiting.to = changes.mapPos(waiting.to)
        }
      },
      destroy() {
        waiting = null
      },
    }
  })
}

function replacePaste(view: EditorView, { from, to, doc }: Paste, formatted: string): void {
  const insert = view.state.toText(formatted)
  const annotations = isolateHistory.of('full')
  if (view.state.doc !== doc) {
    view.dispatch({ changes: { from, to, insert }, annotations })
    return
  }
  // Taken back and made anew, the paste stays one step of the history.
  undo(view)
  view.dispatch({
    changes: { from, to: view.state.doc.length - (doc.length - to), insert },
    selection: { anchor: from + insert.length },
    scrollIntoView: true,
    annotations,
  })
}
