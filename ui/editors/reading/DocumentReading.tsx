import type { ReactElement, ReactNode } from 'react'
import { nothingLeft } from '../../core/nothingLeft.ts'
import { InterfaceReading } from '../interface/InterfaceReading.tsx'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { ApiReading } from './ApiReading.tsx'
import type { LeadTexts, ReadingDocument } from './readingDocument.ts'
import { READING_PLACES, type ReadingPlace, type ReadingPlaceName } from './readingPlaces.ts'
import { TextDocumentBody } from './TextDocumentBody.tsx'

/** What a page puts around the document. */
export interface ReadingSurroundings {
  /** A `DocumentViewerHeader`, or another `DocumentStrip`. */
  readonly strip: ReactNode
  readonly railNote?: ReactNode
  /** Opens the request in the test console. */
  readonly onTest?: () => void
}

interface DocumentReadingProps extends ReadingSurroundings {
  readonly document: ReadingDocument
  readonly place: ReadingPlaceName
}

/** A document of any kind, wherever it is read. It keeps its open sections: another document is another `key`. */
export function DocumentReading({
  document,
  place: placeName,
  ...rest
}: DocumentReadingProps): ReactElement {
  const place: ReadingPlace = READING_PLACES[placeName]
  const { description, ...others }: LeadTexts = document
  nothingLeft(others)
  switch (document.documentType) {
    case 'API':
      return <ApiReading document={document} place={place} {...rest} />
    case 'TEXT':
      return (
        <DocumentPane strip={rest.strip} width="text">
          <TextDocumentBody
            description={place.overview === 'strip' ? '' : description}
            content={document.content}
            emptyText={place.emptyGuide}
          />
        </DocumentPane>
      )
    case 'INTERFACE':
      return (
        <DocumentPane strip={rest.strip}>
          <InterfaceReading content={document.content} description={description} />
        </DocumentPane>
      )
  }
}
