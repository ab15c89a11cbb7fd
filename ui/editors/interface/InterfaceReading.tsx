import { memo } from 'react'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { parseInterfaceContent } from '../../model/interface/content.ts'
import { InterfaceWorkspace } from './InterfaceWorkspace.tsx'

interface InterfaceReadingProps {
  /** The stored text. */
  readonly content: string
  readonly description: string | null | undefined
}

/** The body of an interface specification, to be read. */
export const InterfaceReading = memo(function InterfaceReading({
  content,
  description,
}: InterfaceReadingProps) {
  useAppLanguage()
  return (
    <InterfaceWorkspace value={parseInterfaceContent(content)} description={description ?? ''} />
  )
})
