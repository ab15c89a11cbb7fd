import type { PublishedDocument } from '../../../contract/api/published.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { TitleText } from '../../core/components/BreakingText.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindBadge } from '../strip/DocumentKindBadge.tsx'
import './CategoryDocumentList.css'

interface CategoryDocumentListProps {
  readonly documents: readonly PublishedDocument[]
  readonly onSelectDocument: (document: PublishedDocument) => void
}

const CARDS = { items: '.docs-category-document' }

/** The published documents of a category, beside its page. */
export function CategoryDocumentList({ documents, onSelectDocument }: CategoryDocumentListProps) {
  useAppLanguage()
  const cards = useRovingFocus(CARDS)
  const title = translate('배포 문서 목록')
  return (
    <aside className="docs-category-documents" aria-label={title} {...cards}>
      <SectionTitle
        title={title}
        right={<Badge>{translate('{0}건', { 0: documents.length })}</Badge>}
      />
      <div className="docs-category-document-list">
        {documents.map((document) => (
          <button
            key={document.id}
            type="button"
            className="docs-category-document"
            onClick={() => onSelectDocument(document)}
          >
            <span className="docs-category-document-badges">
              <DocumentKindBadge documentType={document.documentType} method={document.method} />
              <Badge tone="outline">v{document.versionNumber}</Badge>
              {document.hasUnseenUpdate && <Badge tone="warning">{translate('업데이트됨')}</Badge>}
            </span>
            <RowName>
              <TitleText title={document.title} />
            </RowName>
            {document.endpoint && <RowFact isCode>{document.endpoint}</RowFact>}
            <RowFact>
              {translate('배포 시각 {0}', { 0: formatSeoulDateTime(document.publishedAt) })}
            </RowFact>
          </button>
        ))}
      </div>
    </aside>
  )
}
