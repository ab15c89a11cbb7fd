import { FileText } from 'lucide-react'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { GuideHtmlView } from './guide/GuideHtmlView.tsx'
import type { ReadingDocument } from './readingDocument.ts'
import './TextDocumentBody.css'

interface TextDocumentBodyProps {
  readonly document: Pick<ReadingDocument, 'description' | 'content'>
  readonly emptyText: string
}

/** The summary and the text of a guide. */
export function TextDocumentBody({ document, emptyText }: TextDocumentBodyProps) {
  useAppLanguage()
  return (
    <article>
      {document.description && <p className="docs-guide-summary">{document.description}</p>}
      {document.content ? (
        <GuideHtmlView content={document.content} {...GUIDE_BODY} />
      ) : (
        <EmptyState icon={FileText} title={translate(emptyText)} />
      )}
    </article>
  )
}
