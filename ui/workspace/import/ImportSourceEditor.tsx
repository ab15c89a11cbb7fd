import { EditorView } from '@codemirror/view'
import { useEffect, useMemo } from 'react'
import { codeEditorSetup } from '../../core/codeEditor/setup.ts'
import { useCodeEditor } from '../../core/codeEditor/useCodeEditor.ts'
import { isFocusWaitingFor } from '../../core/keyboard/focusRegion.ts'

interface ImportSourceEditorProps {
  readonly label: string
  readonly placeholder: string
  readonly readOnly: boolean
  readonly value: string
  readonly onChange: (text: string) => void
}

/** Shows files of many megabytes, which a text field takes half a minute for. */
export function ImportSourceEditor({
  label,
  placeholder,
  readOnly,
  value,
  onChange,
}: ImportSourceEditorProps) {
  const extension = useMemo(
    () => [codeEditorSetup({ label, placeholder, readOnly }), leaveFilesToPane],
    [label, placeholder, readOnly],
  )
  const { host, view } = useCodeEditor({ value, onChange, extension })
  useEffect(() => {
    if (view && isFocusWaitingFor(view.dom)) view.focus()
  }, [view])
  return <div ref={host} />
}

/** The editor would insert the text of a dropped file. */
const leaveFilesToPane = EditorView.domEventHandlers({
  drop: ({ dataTransfer }) => dataTransfer?.types.includes('Files') ?? false,
})
