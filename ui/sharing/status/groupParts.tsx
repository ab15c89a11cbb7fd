import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import type { Time } from '../../../contract/api/common.ts'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { Button } from '../../core/components/Button.tsx'
import type { Column } from '../../core/components/ColumnTable.tsx'
import { deliveryTime, shareStatusLabel, shareStatusTone } from '../../core/display/shareStatus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { BreakdownPills, ShareStatusPill } from './pills.tsx'
import { NameOverFact, ShareTime } from './ShareTable.tsx'
import type { ShareEntry, ShareGroup } from './shareIndex.ts'

/** A list of recipients or of documents, in which one group may be open. */
export interface GroupListProps {
  readonly entries: readonly ShareEntry[]
  readonly openKey: string | null
  readonly onOpen: (key: string) => void
  readonly onBack: () => void
}

/** The columns behind the name of a group. */
export function groupColumns(
  count: FactColumn<ShareGroup>,
  statusTitle: string,
): Column<ShareGroup>[] {
  return factColumns(
    count,
    { title: statusTitle, cell: ({ breakdown }) => <BreakdownPills breakdown={breakdown} /> },
    ({ latest }) => deliveryTime(latest.share),
  )
}

/** The columns behind the other side of a delivery. */
export function deliveryColumns(): Column<ShareEntry>[] {
  return factColumns(
    { title: translate('전달 버전'), cell: ({ share }) => `v${share.versionNumber}` },
    {
      title: translate('상태'),
      cell: ({ share: { shareStatus } }) => (
        <ShareStatusPill tone={shareStatusTone(shareStatus)} text={shareStatusLabel(shareStatus)} />
      ),
    },
    ({ share }) => deliveryTime(share),
  )
}

type FactColumn<Row> = Pick<Column<Row>, 'title' | 'cell'>

function factColumns<Row>(
  count: FactColumn<Row>,
  status: FactColumn<Row>,
  timeOf: (row: Row) => Time,
): Column<Row>[] {
  // Count and time also take room that only the longest names would need.
  return [
    { key: 'count', width: 'clamp(104px, 50% - 425px, 20%)', ...count },
    { key: 'status', width: 'min(264px, 32%)', ...status },
    {
      key: 'time',
      title: translate('최근 전달'),
      width: 'clamp(120px, 40% - 300px, 16%)',
      cell: (row) => <ShareTime time={timeOf(row)} />,
    },
  ]
}

export function recipientKindLabel({ targetType }: DirectShare): string {
  return translate(targetType === 'WORKSPACE' ? '워크스페이스::one' : '개인 공유')
}

export function RecipientName({ share }: { readonly share: DirectShare }) {
  useAppLanguage()
  return <NameOverFact name={share.targetLabel} fact={recipientKindLabel(share)} />
}

export function DocumentName({ share, fact }: { share: DirectShare; fact: string }) {
  const mark = <DocumentKindMark documentType={share.documentType} method={share.method} />
  return <NameOverFact mark={mark} name={share.title} fact={fact} />
}

interface GroupHeaderProps {
  readonly backLabel: string
  readonly onBack: () => void
  readonly title: ReactNode
  readonly fact: string
  /** At the end of the line. */
  readonly children: ReactNode
}

/** Takes the focus, since the row that opened the group is gone. */
export function GroupHeader({ backLabel, onBack, title, fact, children }: GroupHeaderProps) {
  return (
    <header className="share-group-head">
      <Button kind="ghost" className="share-group-back" icon={ArrowLeft} autoFocus onClick={onBack}>
        {backLabel}
      </Button>
      <div>
        <h3>{title}</h3>
        <p>{fact}</p>
      </div>
      {children}
    </header>
  )
}
