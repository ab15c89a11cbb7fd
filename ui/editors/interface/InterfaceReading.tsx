import { memo } from 'react'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { parseInterfaceContent } from '../../model/interface/content.ts'
import { InterfaceWorkspace } from './InterfaceWorkspace.tsx'

interface InterfaceReadingProps {
  /** The stored text. */
  readonly content: string
  /** That of another version, against which headers and mappings are marked. */
  readonly previousContent?: string | null
  readonly description: string | null | undefined
}

/** The body of an interface specification, to be read or compared. */
export const InterfaceReading = memo(function InterfaceReading({
  content,
  previousContent,
  description,
}: InterfaceReadingProps) {
  useAppLanguage()
  return (
    <InterfaceWorkspace
      value={parseInterfaceContent(content)}
      comparisonValue={
        previousContent === undefined ? undefined : parseInterfaceContent(previousContent)
      }
      description={description ?? ''}
    />
  )
})
