import { json } from '@codemirror/lang-json'
import { Transaction } from '@codemirror/state'
import { EditorView } from '@codemirror/view'
import { useLayoutEffect, useRef } from 'react'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { searchPhrases, searchSupport } from './search.ts'
import { codeEditorSetup } from './setup.ts'
import './CodeView.css'

interface CodeViewProps {
  /** The accessible name. */
  readonly label: string
  readonly text: string
  readonly syntax: 'json' | 'plain'
}

/** So many characters are taken in without a pause that one would notice. */
const PORTION = 500_000

/** Shows a text of any kind and length, to be read, searched and copied. It is as high as its parent. */
export function CodeView({ label, text, syntax }: CodeViewProps) {
  const language = useAppLanguage()
  const host = useRef<HTMLDivElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: the texts follow the language
  useLayoutEffect(() => {
    if (!host.current) return
    const view = new EditorView({
      parent: host.current,
      extensions: [
        searchSupport,
        searchPhrases(),
        codeEditorSetup({ label, readOnly: true }),
        syntax === 'json' ? json() : [],
      ],
    })
    const stopFilling = fillInPortions(view, text)
    return () => {
      stopFilling()
      view.destroy()
    }
  }, [label, text, syntax, language])
  return <div ref={host} className="app-code-view" />
}

function fillInPortions(view: EditorView, text: string): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined
  const appendFrom = (start: number) => {
    // A line end of two characters stays together.
    const end = start + PORTION + (text[start + PORTION] === '\n' ? 1 : 0)
    view.dispatch({
      changes: { from: view.state.doc.length, insert: text.slice(start, end) },
      annotations: Transaction.addToHistory.of(false),
    })
    const hasMore = end < text.length
    view.dom.ariaBusy = String(hasMore)
    if (hasMore) timer = setTimeout(appendFrom, 0, end)
  }
  appendFrom(0)
  return () => clearTimeout(timer)
}
