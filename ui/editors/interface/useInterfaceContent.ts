import { useCallback, useState } from 'react'
import { useReadableState } from '../../core/state/useReadableState.ts'
import {
  type InterfaceSpecContent,
  parseInterfaceContent,
  serializeInterfaceContent,
} from '../../model/interface/content.ts'
import { keepSamplesInStep } from '../../model/interface/sample.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { Change } from '../editing.ts'

/**
 * The text is read once and then only written: reading fills in defaults, which would come back
 * into a field that was just emptied.
 */
export function useInterfaceContent(initialText: string, changeForm: Change<DocumentForm>) {
  const [opened] = useState(() => {
    const content = parseInterfaceContent(initialText)
    return { text: initialText, content, written: serializeInterfaceContent(content) }
  })
  const [withSamples] = useState(() => keepSamplesInStep(opened.content))
  const { value: content, read, update } = useReadableState(opened.content)

  const changeContent = useCallback<Change<InterfaceSpecContent>>(
    (edit) => {
      update((before) => withSamples(edit(before)))
      const written = serializeInterfaceContent(read())
      // Edits that were taken back leave nothing to save, whatever form the text was stored in.
      const text = written === opened.written ? opened.text : written
      changeForm((form) => ({ ...form, content: text }))
    },
    [opened, withSamples, read, update, changeForm],
  )
  return [content, changeContent] as const
}
