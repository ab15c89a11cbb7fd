import { ArrowRight, Globe, X } from 'lucide-react'
import { Button } from '../../core/components/Button.tsx'
import { formatMonthDayTime } from '../../core/display/dates.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { PublicLinkInspector } from './PublicLinkInspector.tsx'
import { LinkStatePill } from './pills.tsx'
import { type LinkMilestone, linkMilestone, publicLinkTitle } from './publicLinks.ts'
import type { LinkEntry } from './shareIndex.ts'
import './ShareRelationDetailPane.css'

interface ShareRelationDetailPaneProps {
  readonly entry: LinkEntry
  readonly onClose: () => void
}

const MILESTONE_TEXTS: Record<LinkMilestone['event'], string> = {
  deleted: '삭제 {0}',
  expired: '만료 {0}::past',
  expires: '만료 {0}',
  created: '생성 {0}',
}

/** One public link beside the list. Another link is another `key`. */
export function ShareRelationDetailPane({ entry, onClose }: ShareRelationDetailPaneProps) {
  useAppLanguage()
  const { link, state } = entry
  const { event, time } = linkMilestone(link, state)
  return (
    <aside aria-label={translate('선택한 공유 관계 상세')} className="share-detail">
      <header className="share-detail-head">
        <h2>{translate('공유 관계 상세')}</h2>
        <Button kind="ghost" icon={X} autoFocus onClick={onClose}>
          {translate('URL 목록으로')}
        </Button>
      </header>
      <div className="share-detail-body">
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's box and legend */}
        <div role="group" aria-label={translate('공유 관계 흐름')} className="share-flow">
          <div>
            <span>{translate('공개 링크 이름')}</span>
            <strong>
              <Globe />
              {publicLinkTitle(link)}
            </strong>
          </div>
          <ArrowRight />
          <div>
            <span>{translate('공유 방식')}</span>
            <strong>{translate('공개 링크')}</strong>
          </div>
          <ArrowRight />
          <div>
            <span>{translate('접근 대상')}</span>
            <strong>{translate('링크를 아는 모든 사용자')}</strong>
          </div>
        </div>
        <p className="share-state">
          {translate('링크 상태')}
          <LinkStatePill state={state} />
          <time dateTime={time}>
            {translate(MILESTONE_TEXTS[event], { 0: formatMonthDayTime(time) })}
          </time>
        </p>
        <PublicLinkInspector entry={entry} />
      </div>
    </aside>
  )
}
