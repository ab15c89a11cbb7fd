import type { TextBlockKind } from '../blocks.ts'
import { CalloutForm } from './CalloutForm.tsx'
import { CodeUrlForm } from './CodeUrlForm.tsx'
import type { BlockFormProps } from './fields.ts'
import { HtmlMarkupForm } from './HtmlMarkupForm.tsx'
import { InfoCardsForm, StepsForm } from './NumberedCardsForms.tsx'
import { RichTextForm } from './RichTextForm.tsx'
import { SectionForm } from './SectionForm.tsx'
import { SummaryCardsForm } from './SummaryCardsForm.tsx'
import './BlockForm.css'

/** The form of a block's kind. */
export function BlockForm({ block, pressed, onChange }: BlockFormProps<TextBlockKind>) {
  switch (block.type) {
    case 'section':
      return <SectionForm block={block} onChange={onChange} />
    case 'summaryCards':
      return <SummaryCardsForm block={block} onChange={onChange} />
    case 'infoCards':
      return <InfoCardsForm block={block} onChange={onChange} />
    case 'steps':
      return <StepsForm block={block} onChange={onChange} />
    case 'callout':
      return <CalloutForm block={block} onChange={onChange} />
    case 'codeUrl':
      return <CodeUrlForm block={block} onChange={onChange} />
    case 'htmlMarkup':
      return <HtmlMarkupForm block={block} onChange={onChange} />
    case 'richText':
    case 'table':
      return <RichTextForm block={block} pressed={pressed} onChange={onChange} />
  }
}
