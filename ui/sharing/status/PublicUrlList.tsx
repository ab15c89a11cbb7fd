import { memo } from 'react'
import type { PublicShareLink } from '../../../contract/api/links.ts'
import { formatMonthDayTime } from '../../core/display/dates.ts'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { publishedPathLabel } from '../../editors/published/publishedCategories.ts'
import { LinkStatePill } from './pills.tsx'
import { type LinkMilestone, linkMilestone, publicLinkTitle, publicLinkUrl } from './publicLinks.ts'
import { NameOverFact, ShareRow, ShareTable } from './ShareTable.tsx'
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
  useAppLanguage()
  return (
    <ShareTable
      label={translate('외부 공개 URL')}
      of="links"
      heads={[
        translate('외부 공개 URL'),
        translate('공개된 문서'),
        translate('접근 조건'),
        translate('상태'),
        translate('만료 / 생성'),
      ]}
    >
      {entries.map(({ link, state }) => {
        const key = String(link.id)
        const path = publishedPathLabel(link.categoryPath)
        const { event, time } = linkMilestone(link, state)
        return (
          <ShareRow
            key={key}
            name={<LinkName link={link} />}
            isCurrent={key === openKey}
            onPress={() => onOpen(key)}
          >
            <td>
              <NameOverFact
                mark={<MethodBadge method={link.leadDocumentMethod} />}
                name={link.leadDocumentTitle ?? path}
                fact={translate('포함 문서 {0}개 · {1}', { 0: link.documentCount, 1: path })}
              />
            </td>
            <td>{translate(link.passwordProtected ? '비밀번호 보호' : '제한 없음')}</td>
            <td>
              <LinkStatePill state={state} />
            </td>
            <td className="share-time">
              <span className="app-row-fact">{translate(MILESTONE_CAPTIONS[event])}</span>
              {formatMonthDayTime(time)}
            </td>
          </ShareRow>
        )
      })}
    </ShareTable>
  )
})

function LinkName({ link }: { readonly link: PublicShareLink }) {
  const url = publicLinkUrl(link, useScreenContext().workspace)
  const title = publicLinkTitle(link)
  const scheme = url.startsWith('https://') ? 'https://' : ''
  return (
    <span className="share-name">
      <span className="app-row-name ui-truncate" title={title}>
        {title}
      </span>
      <code className="ui-truncate" title={url}>
        <span className="ui-visually-hidden">{scheme}</span>
        {url.slice(scheme.length)}
      </code>
    </span>
  )
}
