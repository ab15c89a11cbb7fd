import { EditorView } from '@codemirror/view'
import { useMemo } from 'react'
import { codeEditorSetup } from '../../core/codeEditor/setup.ts'
import { useCodeEditor } from '../../core/codeEditor/useCodeEditor.ts'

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
  const { host } = useCodeEditor({ value, onChange, autoFocus: true, extension })
  return <div ref={host} />
}

/** The editor would insert the text of a dropped file. */
const leaveFilesToPane = EditorView.domEventHandlers({
  drop: ({ dataTransfer }) => dataTransfer?.types.includes('Files') ?? false,
})
