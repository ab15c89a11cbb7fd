import { use } from 'react'
import type { TextProps } from './interfaceEditing.ts'
import { ControlsContext } from './readingControls.tsx'

/** A text outside the tables, where no column head says what it is. */
export function LabelledText({ className, ...field }: TextProps & { readonly className: string }) {
  const { Text } = use(ControlsContext)
  return (
    // biome-ignore lint/a11y/noLabelWithoutControl: in the editor, `Text` is one
    <label className={className}>
      <span>{field.label}</span>
      <Text {...field} />
    </label>
  )
}
