import { isolateHistory } from '@codemirror/commands'
import { Annotation, Compartment, type Extension } from '@codemirror/state'
import { EditorView, type ViewUpdate } from '@codemirror/view'
import {
  type Ref,
  type RefObject,
  useEffect,
  useEffectEvent,
  useImperativeHandle,
  useLayoutEffect,
  useRef,
  useState,
} from 'react'

export interface CodeEditorHandle {
  /** An edit made for the user: one step to undo, after which they go on in the editor. */
  readonly replaceText: (text: string) => void
}

/** Gets the whole text after every edit. `isTyped`: some of it was typed, and may be nowhere else. */
export type EditListener = (text: string, isTyped: boolean) => void

interface CodeEditorOptions {
  readonly ref?: Ref<CodeEditorHandle>
  readonly value: string
  readonly onChange: EditListener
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
export function useCodeEditor({ ref, value, onChange, extension }: CodeEditorOptions): CodeEditor {
  const host = useRef<HTMLDivElement>(null)
  const [view, setView] = useState<EditorView | null>(null)
  const [configuration] = useState(() => new Compartment())
  /** The text that the owner has shown last, and those that it was told since. */
  const sharedTexts = useRef<string[]>([])
  const isTyped = useRef(false)
  const reportEdit = useEffectEvent((update: ViewUpdate) => {
    const text = update.state.doc.toString()
    sharedTexts.current.push(text)
    isTyped.current = holdsTyping(update, isTyped.current)
    onChange(text, isTyped.current)
  })
  const createView = useEffectEvent((parent: HTMLElement) => {
    sharedTexts.current = [value]
    return new EditorView({
      parent,
      doc: value,
      extensions: [
        configuration.of(extension),
        EditorView.updateListener.of((update) => {
          const isOwn = update.transactions.some((transaction) => transaction.annotation(fromOwner))
          if (update.docChanged && !isOwn) reportEdit(update)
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
    if (!view) return
    const place = sharedTexts.current.lastIndexOf(value)
    sharedTexts.current = place === -1 ? [value] : sharedTexts.current.slice(place)
    // Whoever types fast is ahead of what the owner shows: that would take back the latest letters.
    if (place !== -1) return
    view.dispatch({
      changes: { from: 0, to: view.state.doc.length, insert: value },
      annotations: fromOwner.of(true),
    })
  }, [view, value])
  useImperativeHandle(ref, () => ({ replaceText: (text) => view && replaceText(view, text) }), [
    view,
  ])
  return { host, view }
}

function holdsTyping({ state, changes, transactions }: ViewUpdate, before: boolean): boolean {
  const is = (event: string) => transactions.some((transaction) => transaction.isUserEvent(event))
  if (is('input.type')) return true
  let isAnythingLeft = false
  changes.iterGaps(() => {
    isAnythingLeft = true
  })
  return before && state.doc.length > 0 && (isAnythingLeft || !is('input.paste'))
}

function replaceText(view: EditorView, text: string): void {
  const { doc, selection } = view.state
  const insert = view.state.toText(text)
  view.dispatch({
    changes: doc.eq(insert) ? [] : { from: 0, to: doc.length, insert },
    selection: { anchor: Math.min(selection.main.head, insert.length) },
    scrollIntoView: true,
    annotations: isolateHistory.of('full'),
  })
  view.focus()
}
