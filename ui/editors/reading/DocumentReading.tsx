import type { ReactElement, ReactNode } from 'react'
import { InterfaceReading } from '../interface/InterfaceReading.tsx'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { ApiReading } from './ApiReading.tsx'
import type { ReadingDocument } from './readingDocument.ts'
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
  switch (document.documentType) {
    case 'API':
      return <ApiReading document={document} place={place} {...rest} />
    case 'TEXT':
      return (
        <DocumentPane strip={rest.strip} width="text">
          <TextDocumentBody
            document={place.overview === 'strip' ? { ...document, description: '' } : document}
            emptyText={place.emptyGuide}
          />
        </DocumentPane>
      )
    case 'INTERFACE':
      return (
        <DocumentPane strip={rest.strip}>
          <InterfaceReading content={document.content} description={document.description} />
        </DocumentPane>
      )
  }
}
