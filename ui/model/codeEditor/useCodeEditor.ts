import { Annotation, Compartment, type Extension } from '@codemirror/state'
import { EditorView } from '@codemirror/view'
import { type RefObject, useEffect, useEffectEvent, useLayoutEffect, useRef, useState } from 'react'

interface CodeEditorOptions {
  readonly value: string
  /** Gets the whole text after every edit. */
  readonly onChange: (text: string) => void
  /** May change at any time: text, selection and history stay. */
  readonly extension: Extension
}

interface CodeEditor {
  /** For the element that the editor is drawn in. */
  readonly host: RefObject<HTMLDivElement | null>
  /** Null until the editor is drawn. */
  readonly view: EditorView | null
}

const fromOwner = Annotation.define<true>()

/** An editor whose text belongs to the component that shows it. */
export function useCodeEditor({ value, onChange, extension }: CodeEditorOptions): CodeEditor {
  const host = useRef<HTMLDivElement>(null)
  const [view, setView] = useState<EditorView | null>(null)
  const [configuration] = useState(() => new Compartment())
  /** The text that both sides know. */
  const sharedText = useRef(value)
  const reportEdit = useEffectEvent((text: string) => {
    sharedText.current = text
    onChange(text)
  })
  const createView = useEffectEvent((parent: HTMLElement) => {
    sharedText.current = value
    return new EditorView({
      parent,
      doc: value,
      extensions: [
        configuration.of(extension),
        EditorView.updateListener.of(({ docChanged, state, transactions }) => {
          const isOwn = transactions.some((transaction) => transaction.annotation(fromOwner))
          if (docChanged && !isOwn) reportEdit(state.doc.toString())
        }),
      ],
    })
  })

  useLayoutEffect(() => {
    if (!host.current) return
    const created = createView(host.current)
    setView(created)
    return () => created.destroy()
  }, [])
  useEffect(() => {
    view?.dispatch({ effects: configuration.reconfigure(extension) })
  }, [view, configuration, extension])
  useEffect(() => {
    if (!view || value === sharedText.current) return
    sharedText.current = value
    view.dispatch({
      changes: { from: 0, to: view.state.doc.length, insert: value },
      annotations: fromOwner.of(true),
    })
  }, [view, value])
  return { host, view }
}
