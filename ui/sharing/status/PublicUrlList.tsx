import { memo } from 'react'
import type { PublicShareLink } from '../../../contract/api/links.ts'
import type { AppLanguage } from '../../../contract/desktop.ts'
import type { Column } from '../../core/components/ColumnTable.tsx'
import { RowFact, RowName } from '../../core/components/rowTexts.tsx'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { publishedPathLabel } from '../../editors/published/publishedCategories.ts'
import { LinkStatePill } from './pills.tsx'
import { type LinkMilestone, linkMilestone, publicLinkTitle, publicLinkUrl } from './publicLinks.ts'
import { NameOverFact, ShareTable, ShareTime } from './ShareTable.tsx'
import type { LinkEntry } from './shareIndex.ts'

interface PublicUrlListProps {
  readonly entries: readonly LinkEntry[]
  readonly openKey: string | null
  readonly onOpen: (key: string) => void
}

const MILESTONE_CAPTIONS: Record<LinkMilestone['event'], string> = {
  deleted: '삭제::time',
  expired: '만료',
  expires: '만료 예정',
  created: '생성',
}

export const PublicUrlList = memo(function PublicUrlList({
  entries,
  openKey,
  onOpen,
}: PublicUrlListProps) {
  const language = useAppLanguage()
  return (
    <ShareTable
      label={translate('외부 공개 URL')}
      columns={linkColumns(language)}
      rows={entries}
      keyOf={keyOf}
      onPress={(entry) => onOpen(keyOf(entry))}
      isCurrent={(entry) => keyOf(entry) === openKey}
    />
  )
})

/** Beside an open link the time gives way first, then the access, then the documents. */
function linkColumns(language: AppLanguage): Column<LinkEntry>[] {
  return [
    {
      key: 'link',
      title: translate('외부 공개 URL'),
      cell: ({ link }) => <LinkName link={link} />,
    },
    {
      key: 'documents',
      title: translate('공개된 문서'),
      shownFrom: 480,
      cell: ({ link }) => <LinkDocuments link={link} />,
    },
    {
      key: 'access',
      title: translate('접근 조건'),
      width: '96px',
      shownFrom: 560,
      cell: ({ link }) => translate(link.passwordProtected ? '비밀번호 보호' : '제한 없음'),
    },
    {
      key: 'state',
      title: translate('상태'),
      width: language === 'en' ? '116px' : '80px',
      cell: ({ state }) => <LinkStatePill state={state} />,
    },
    {
      key: 'time',
      title: translate('만료 / 생성'),
      width: '120px',
      shownFrom: 640,
      cell: ({ link, state }) => {
        const { event, time } = linkMilestone(link, state)
        return (
          <ShareTime time={time}>
            <RowFact>{translate(MILESTONE_CAPTIONS[event])}</RowFact>
          </ShareTime>
        )
      },
    },
  ]
}

function keyOf({ link }: LinkEntry): string {
  return String(link.id)
}

function LinkDocuments({ link }: { readonly link: PublicShareLink }) {
  useAppLanguage()
  const path = publishedPathLabel(link.categoryPath)
  return (
    <NameOverFact
      mark={link.leadDocumentMethod ? <MethodBadge method={link.leadDocumentMethod} /> : undefined}
      name={link.leadDocumentTitle ?? path}
      fact={translate('포함 문서 {0}개 · {1}', { 0: link.documentCount, 1: path })}
    />
  )
}

function LinkName({ link }: { readonly link: PublicShareLink }) {
  const url = publicLinkUrl(link, useScreenContext().workspace)
  const title = publicLinkTitle(link)
  const scheme = url.startsWith('https://') ? 'https://' : ''
  return (
    <span className="share-name">
      <RowName truncated>{title}</RowName>
      <code className="ui-truncate" title={url}>
        <span className="ui-visually-hidden">{scheme}</span>
        {url.slice(scheme.length)}
      </code>
    </span>
  )
}
