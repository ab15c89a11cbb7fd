import { useState } from 'react'
import type { DocumentVersionDetail } from '../../../../contract/api/documents.ts'
import { Button } from '../../../core/components/Button.tsx'
import { DialogPortal } from '../../../core/dialogs/DialogPortal.tsx'
import { DocumentVersionDiff } from '../../comparison/DocumentVersionDiff.tsx'
import { DiffStack } from '../../comparison/marks.tsx'
import { VersionHistoryModal } from '../../comparison/VersionHistoryModal.tsx'
import { SAMPLE_BLOCKS } from '../sampleGuideMarkup.ts'
import { sampleInterface } from '../sampleInterface.ts'
import { aField, aHeader, anError, aParameter, aVersion } from '../sampleVersions.ts'
import { sheetSetting } from '../sheetSetting.ts'

type Pair = readonly [Partial<DocumentVersionDetail>, Partial<DocumentVersionDetail>]

const LINES = Number(sheetSetting('lines'))
const linesOf = (word: string) =>
  Array.from({ length: LINES }, (_, index) => `<${word}>${index}</${word}>`).join('\n')

const longGuide = (word: string) => {
  const paragraphs = Array.from(
    { length: LINES },
    (_, index) =>
      `<p>Rule ${index} holds for <strong>${index === 9 ? word : 'all'}</strong> orders.</p>`,
  )
  return (
    LINES &&
    `<section data-text-block="rich"><div data-text-role="rich">${paragraphs.join('')}</div></section>`
  )
}

const PAIRS: Readonly<Record<string, Pair>> = {
  api: [
    {
      method: 'PUT',
      description: 'Takes an order of a partner channel.',
      queryParameters: [aParameter('size', { defaultValue: '20', description: 'Rows a page' })],
      headers: [aHeader('Authorization', 'Bearer {token}'), aHeader('X-Signature', 'sha1=8c1f')],
      requestFields: [
        aField('buyer', { type: 'OBJECT', required: true }),
        aField(' phone'),
        aField('receiver', { type: 'OBJECT' }),
        aField('memo', { length: '200', description: 'For the driver' }),
      ],
      requestBodyRaw: linesOf('old') || '{\n  "buyer": {},\n  "memo": "At the door"\n}',
      errorResponses: [anError(400, 'Bad order'), anError(null)],
    },
    {
      title: 'Place order',
      endpoint: '/v2/orders',
      description: 'Takes an order of a partner channel. The same X-Request-Id is answered alike.',
      versionComment: 'A header against double orders; the memo is shorter.',
      queryParameters: [aParameter('size', { defaultValue: '50', description: 'Rows a page' })],
      headers: [aHeader('Authorization', 'Bearer {token}'), aHeader('X-Request-Id', 'req_001')],
      requestFields: [
        aField('buyer', { type: 'OBJECT', required: true }),
        aField('receiver', { type: 'OBJECT' }),
        aField(' phone'),
        aField('memo', { length: '100', description: 'For the driver' }),
      ],
      requestBodyRaw: linesOf('new') || '{\n  "buyer": {},\n  "receiver": {},\n  "memo": "Ring"\n}',
      errorResponses: [anError(400, 'Bad order'), anError(409, 'Double order')],
    },
  ],
  guide: [
    { documentType: 'TEXT', content: longGuide('old') || SAMPLE_BLOCKS },
    {
      documentType: 'TEXT',
      content:
        longGuide('new') ||
        SAMPLE_BLOCKS.replace('whole', 'full')
          .replace('"https://example.com"', '"https://example.org"')
          .replace('data-text-tone="warning"', 'data-text-tone="info"'),
    },
  ],
  interface: [
    { documentType: 'INTERFACE', content: sampleInterface('en', 'earlier') },
    { documentType: 'INTERFACE', content: sampleInterface('en', 'current') },
  ],
}

const [EARLIER, LATER] = PAIRS[sheetSetting('sample') ?? 'api'] ?? []
const previous = aVersion(1, EARLIER)
const current = aVersion(2, { ...LATER, published: true })
const COMPARISON = {
  publishedDocumentId: 1,
  sourceDocumentId: 1,
  versions: [current, previous],
  currentVersionId: current.id,
  currentVersionNumber: 2,
  currentVersion: current,
  previousVersionId: previous.id,
  previousVersionNumber: 1,
  previousVersion: previous,
}

/** Two states of a document (`sample`: api, guide, interface) as a review and in a version history. */
export default function ComparisonPage() {
  const [opening, setOpening] = useState(0)
  const [hasHistory, setHistory] = useState(false)
  return (
    <div style={{ padding: 24 }}>
      <DiffStack>
        <div>
          <Button onClick={() => setOpening(opening + 1)}>Open anew</Button>{' '}
          <Button onClick={() => setHistory(true)}>History</Button>
        </div>
        <DocumentVersionDiff
          key={opening}
          {...{ current, previous }}
          place="review"
          contextLabel="Review"
        />
      </DiffStack>
      {hasHistory && (
        <DialogPortal>
          <VersionHistoryModal
            comparison={COMPARISON}
            isLoading={false}
            error=""
            onClose={() => setHistory(false)}
          />
        </DialogPortal>
      )}
    </div>
  )
}
