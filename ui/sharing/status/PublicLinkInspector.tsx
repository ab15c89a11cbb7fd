import { ExternalLink } from 'lucide-react'
import type { Time } from '../../../contract/api/common.ts'
import type {
  PublicLinkAccessLog,
  PublicShareLink,
  PublicShareLinkDocument,
} from '../../../contract/api/links.ts'
import { getWorkspacePublicShareLinkDetail } from '../../core/api/outgoingShares.ts'
import { ButtonLink } from '../../core/components/Button.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { FactList } from '../../core/components/FactList.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { formatSeoulDateTime } from '../../core/display/dates.ts'
import { shareTimeMillis } from '../../core/display/shareStatus.ts'
import { errorText } from '../../core/errorText.ts'
import { useWorkspaceNews } from '../../core/events/useWorkspaceNews.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../core/screens/screenContext.ts'
import { useLoaded } from '../../core/state/useLoaded.ts'
import { DocumentKindMark } from '../../editors/published/DocumentKindMark.tsx'
import { isPublicLinkActive, publicLinkUrl } from './publicLinks.ts'
import type { LinkEntry } from './shareIndex.ts'
import './PublicLinkInspector.css'

const SHOWN_ACCESSES = 5

/** The settings of a link at once, from the list; its documents and visits when they are read. */
export function PublicLinkInspector({ entry }: { readonly entry: LinkEntry }) {
  useAppLanguage()
  const { workspace } = useScreenContext()
  const {
    value: detail,
    failure,
    reload,
  } = useLoaded(
    `${workspace.id}:${entry.link.id}`,
    () => getWorkspacePublicShareLinkDetail(workspace.id, entry.link.id),
    null,
  )
  useWorkspaceNews('shares', reload)
  const link = detail ?? entry.link

  return (
    <>
      <section className="share-link-settings">
        <h3>{translate('공개 링크 설정')}</h3>
        <FactList facts={settingsOf(link)} />
        <p>
          {translate(
            '링크명은 관리용 이름입니다. 실제 접근한 사용자는 최근 접근 기록에서 확인합니다.',
          )}
        </p>
        {isPublicLinkActive(entry.state) ? (
          <ButtonLink
            kind="primary"
            size="md"
            icon={ExternalLink}
            href={publicLinkUrl(link, workspace)}
            target="_blank"
            rel="noreferrer"
          >
            {translate('공개 문서 열기')}
          </ButtonLink>
        ) : (
          <p>{translate('만료되거나 삭제된 링크는 공개 문서 화면을 열 수 없습니다.')}</p>
        )}
      </section>
      {failure !== null && (
        <ErrorPanel
          message={translate(errorText(failure, '공개 링크 상세 정보를 불러오지 못했습니다.'))}
          onReload={reload}
        />
      )}
      {!detail && failure === null && (
        <Skeleton label={translate('공개 링크 상세 정보를 불러오는 중입니다.')} />
      )}
      {detail && (
        <div className="share-detail-lists">
          <LinkDocuments documents={detail.documents} />
          <RecentAccesses accesses={detail.accessLogs} />
        </div>
      )}
    </>
  )
}

function settingsOf(link: PublicShareLink): readonly (readonly [string, string])[] {
  const isLocked = link.passwordProtected
  return [
    [translate('링크명'), link.label],
    [translate('포함 문서'), translate('문서 {0}개', { 0: link.documentCount })],
    [
      translate('접근 대상'),
      translate(isLocked ? '링크와 비밀번호를 아는 사용자' : '링크를 아는 모든 사용자'),
    ],
    [translate('보호 설정'), translate(isLocked ? '비밀번호 보호' : '비밀번호 없음')],
    [
      translate('만료일'),
      link.expiresAt ? formatShareDateTime(link.expiresAt) : translate('기간 제한 없음'),
    ],
    [translate('생성 시각'), formatShareDateTime(link.createdAt)],
  ]
}

function LinkDocuments({ documents }: { readonly documents: readonly PublicShareLinkDocument[] }) {
  useAppLanguage()
  return (
    <section>
      <h3>{translate('포함 문서 {0}개', { 0: documents.length })}</h3>
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it */}
      <ul tabIndex={0} aria-label={translate('포함 문서 목록')} className="share-documents">
        {documents.map((document) => (
          <li key={document.publishedDocumentId}>
            <DocumentKindMark documentType={document.documentType} method={document.method} />
            <b className="ui-truncate" title={document.title}>
              {document.title}
            </b>
            <small>v{document.versionNumber}</small>
            {document.documentType === 'API' && (
              <code className="ui-truncate">{document.endpoint}</code>
            )}
          </li>
        ))}
      </ul>
    </section>
  )
}

function RecentAccesses({ accesses }: { readonly accesses: readonly PublicLinkAccessLog[] }) {
  useAppLanguage()
  const latest = accesses
    .toSorted((a, b) => shareTimeMillis(b.accessedAt) - shareTimeMillis(a.accessedAt))
    .slice(0, SHOWN_ACCESSES)
  return (
    <section>
      <h3>{translate('최근 접근 기록')}</h3>
      {latest.length === 0 ? (
        <p>{translate('아직 기록된 접근이 없습니다.')}</p>
      ) : (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll it
        <ol tabIndex={0} aria-label={translate('최근 접근 기록 목록')} className="share-log">
          {latest.map(({ id, accessType, accessedAt, visitorLabel, targetLabel }) => (
            <li key={id}>
              <b>
                {translate(
                  accessType === 'DOCUMENT_VIEWED' ? '문서 상세 열람::event' : '링크 진입::event',
                )}
              </b>
              <time dateTime={accessedAt}>{formatShareDateTime(accessedAt)}</time>
              <span>{`${translate(visitorLabel)} · ${targetLabel}`}</span>
            </li>
          ))}
        </ol>
      )}
    </section>
  )
}

function formatShareDateTime(time: Time): string {
  return formatSeoulDateTime(time, translate('기록 없음'))
}
