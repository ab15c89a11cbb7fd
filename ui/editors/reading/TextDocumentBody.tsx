import { FileText } from 'lucide-react'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { GuideHtmlView } from './guide/GuideHtmlView.tsx'
import './TextDocumentBody.css'

interface TextDocumentBodyProps {
  readonly description: string
  readonly content: string
  readonly emptyText: string
}

/** The summary and the text of a guide. */
export function TextDocumentBody({ description, content, emptyText }: TextDocumentBodyProps) {
  useAppLanguage()
  return (
    <article>
      {description && <p className="docs-guide-summary">{description}</p>}
      {content ? (
        <GuideHtmlView content={content} {...GUIDE_BODY} />
      ) : (
        <EmptyState icon={FileText} title={translate(emptyText)} />
      )}
    </article>
  )
}
