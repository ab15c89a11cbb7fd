import { CalendarClock, Globe, Lock, LockOpen } from 'lucide-react'
import type { PublicLinkCreateRequest } from '../../../../contract/api/links.ts'
import { Badge } from '../../../core/components/Badge.tsx'
import { formatSeoulDateTime } from '../../../core/display/dates.ts'
import { TranslatedText } from '../../../core/language/TranslatedText.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { ShareSubject } from './shareSubject.ts'

interface LinkPreviewProps extends Pick<PublicLinkCreateRequest, 'password' | 'expiresAt'> {
  readonly subject: ShareSubject
  readonly workspaceName: string
}

/** The backend reads the typed time as Seoul time, wherever the computer stands. */
const SEOUL_OFFSET = '+09:00'

/** Who will be able to read what. */
export function LinkPreview({ subject, workspaceName, password, expiresAt }: LinkPreviewProps) {
  const t = useTranslator()
  const place = subject.categoryPath.join(' / ') || t('미분류 문서')
  const count = subject.publishedDocumentIds.length
  const workspace = <b>{workspaceName}</b>
  return (
    <section className="share-link-preview">
      <header>
        <h3>{t('접근 조건 미리보기')}</h3>
        <Badge tone="outline" title={place} className="share-link-place">
          <span className="ui-truncate">{place}</span>
        </Badge>
      </header>
      <div className="share-link-facts">
        <Badge>
          <Globe />
          {t('로그인 없이 열람')}
        </Badge>
        <Badge>
          {password ? <Lock /> : <LockOpen />}
          {password ? t('비밀번호 필요') : t('비밀번호 없음')}
        </Badge>
        <Badge>
          <CalendarClock />
          {expiresAt
            ? t('{0} 만료', { 0: formatSeoulDateTime(expiresAt + SEOUL_OFFSET) })
            : t('만료 없음')}
        </Badge>
      </div>
      <p>
        {subject.sourceType === 'DOCUMENT' ? (
          <TranslatedText
            text="공개 링크를 열면 {0}의 단일 문서를 읽기 전용으로 바로 확인할 수 있으며, 이후 새 배포가 나오면 링크에서도 최신 버전이 반영됩니다."
            elements={{ 0: workspace }}
          />
        ) : (
          <TranslatedText
            text="공개 링크를 열면 {0}의 카테고리 문서 {1}건을 읽기 전용으로 바로 확인할 수 있으며, 이후 새 배포가 나오면 링크에서도 최신 버전이 반영됩니다."
            elements={{ 0: workspace, 1: <b>{count}</b> }}
            values={{ 1: count }}
          />
        )}
      </p>
    </section>
  )
}
