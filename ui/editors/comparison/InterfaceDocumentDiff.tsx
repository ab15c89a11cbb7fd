import { memo } from 'react'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { blankInterfaceContent } from '../../model/interface/comparison.ts'
import { parseInterfaceContent } from '../../model/interface/content.ts'
import { InterfaceWorkspace } from '../interface/InterfaceWorkspace.tsx'
import type { InterfaceControls, TextProps, ValueProps } from '../interface/interfaceEditing.ts'
import { READING_CONTROLS } from '../interface/readingControls.tsx'
import { hasChanged, InlineValueDiff } from './marks.tsx'
import { LinesDiff } from './RawTextDiff.tsx'
import './InterfaceDocumentDiff.css'

interface InterfaceDocumentDiffProps {
  /** The stored text. */
  readonly content: string
  /** Left out, nothing is marked; against an empty one everything is added. */
  readonly previousContent?: string
  readonly description: string | null
}

/** The body of an interface specification, with its changed settings, rows and samples marked. */
export const InterfaceDocumentDiff = memo(function InterfaceDocumentDiff({
  content,
  previousContent = content,
  description,
}: InterfaceDocumentDiffProps) {
  useAppLanguage()
  return (
    <InterfaceWorkspace
      value={parseInterfaceContent(content)}
      comparisonValue={previousContent === content ? undefined : parsePrevious(previousContent)}
      controls={COMPARING_CONTROLS}
      description={description ?? ''}
    />
  )
})

/** An empty text reads as the defaults, which a new document would seem to remove. */
function parsePrevious(content: string) {
  return content ? parseInterfaceContent(content) : blankInterfaceContent()
}

const COMPARING_CONTROLS: InterfaceControls = {
  ...READING_CONTROLS,
  Text,
  Sample,
}

function Text(text: TextProps) {
  if (!hasChanged(text)) return <READING_CONTROLS.Text {...text} />
  return (
    <span className="spec-value review-setting">
      <InlineValueDiff {...text} />
    </span>
  )
}

function Sample(sample: ValueProps<string>) {
  if (!hasChanged(sample)) return <READING_CONTROLS.Sample {...sample} />
  return <LinesDiff {...sample} className="spec-sample" />
}
