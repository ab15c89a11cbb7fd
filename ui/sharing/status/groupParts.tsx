import { ArrowLeft } from 'lucide-react'
import type { ReactNode } from 'react'
import type { DirectShare } from '../../../contract/api/shares.ts'
import { Button } from '../../core/components/Button.tsx'
import { formatMonthDayTime } from '../../core/display/dates.ts'
import { shareStatusLabel, shareStatusTone } from '../../core/display/shareStatus.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { BreakdownPills, ShareStatusPill } from './pills.tsx'
import { NameOverFact } from './ShareTable.tsx'
import type { ShareEntry, ShareGroup } from './shareIndex.ts'

/** A list of recipients or of documents, in which one group may be open. */
export interface GroupListProps {
  readonly entries: readonly ShareEntry[]
  readonly openKey: string | null
  readonly onOpen: (key: string) => void
  readonly onBack: () => void
}

export function groupHeads(name: string, count: string, status: string): readonly string[] {
  return [name, count, status, translate('최근 전달')]
}

export function deliveryHeads(name: string): readonly string[] {
  return groupHeads(name, translate('전달 버전'), translate('상태'))
}

export function GroupCells({ group, count }: { group: ShareGroup; count: string }) {
  useAppLanguage()
  return (
    <>
      <td>{count}</td>
      <td>
        <BreakdownPills breakdown={group.breakdown} />
      </td>
      <td className="share-time">{formatMonthDayTime(group.latest.share.sharedAt)}</td>
    </>
  )
}

export function DeliveryCells({ share }: { readonly share: DirectShare }) {
  useAppLanguage()
  const status = share.shareStatus
  return (
    <>
      <td>v{share.versionNumber}</td>
      <td>
        <ShareStatusPill tone={shareStatusTone(status)} text={shareStatusLabel(status)} />
      </td>
      <td className="share-time">{formatMonthDayTime(share.sharedAt)}</td>
    </>
  )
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
      <Button kind="ghost" icon={ArrowLeft} autoFocus onClick={onBack}>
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
