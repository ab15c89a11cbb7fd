import { useLayoutEffect, useMemo, useRef } from 'react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import { Badge } from '../../ui/core/components/Badge.tsx'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import { PaneKindContext } from '../../ui/editors/pane/paneKind.ts'
import { publishedSubtreeDocuments } from '../../ui/editors/published/branches.ts'
import type { TreeReading } from '../../ui/editors/published/useTreeReading.ts'
import { CategoryDocumentList } from '../../ui/editors/reading/CategoryDocumentList.tsx'
import { ReadingPane } from '../../ui/editors/reading/ReadingPane.tsx'
import { SharedCategoryWorkspace } from '../../ui/editors/reading/SharedCategoryWorkspace.tsx'
import type { OpenReading } from '../../ui/editors/reading/useReadingPane.ts'
import { DocumentActions } from './DocumentActions.tsx'
import { brandNameOf } from './linkBrand.ts'
import { publicLinkErrorMessage, publicLinkExpiryLabel } from './linkMessages.ts'
import { PublicStrip } from './PublicStrip.tsx'
import { usePdfDownload } from './usePdfDownload.ts'
import './LinkContent.css'
import '../../ui/core/components/CardPage.css'

interface LinkContentProps {
  readonly meta: PublicShareLinkMeta
  readonly chosen: TreeReading
  readonly reading: OpenReading
}

/** What is chosen in the tree, under a bar with the facts of the link. */
export function LinkContent({ meta, chosen, reading }: LinkContentProps) {
  const t = useTranslator()
  const {
    isTreeAwaited,
    shown: { document, category },
  } = chosen
  const documents = useMemo(() => (category ? publishedSubtreeDocuments(category) : []), [category])
  // A failure that is told over a document on its way out would be missed.
  const documentId = reading.isNextAwaited ? null : reading.document.value?.id
  const pdf = usePdfDownload(meta, documentId ?? null)
  const content = useBeginningAtTop(chosen.shown.reading)
  return (
    <main ref={content} className="public-share-content">
      <InformationBar meta={meta} versionNumber={reading.document.value?.versionNumber} />
      <PaneKindContext value="page">
        <ReadingPane
          reading={isTreeAwaited ? { ...reading, isNextAwaited: true } : reading}
          place="public"
          placeholder={
            isTreeAwaited ? null : <Prompt of={document ? DOCUMENT_PROMPT : FIRST_PROMPT} />
          }
          loadingText={t('공개 문서를 불러오는 중입니다.')}
          failureText={t('공개 문서 상세를 불러오지 못했습니다.')}
          versionsFailureText={t('공개 문서 버전 이력을 불러오지 못했습니다.')}
          describeFailure={publicLinkErrorMessage}
          surround={(detail) => ({
            strip: (
              <PublicStrip
                detail={detail}
                brandName={brandNameOf(meta)}
                actions={<DocumentActions {...{ detail, reading, pdf }} />}
              />
            ),
            railNote: t('공유 버전 v{0} · 읽기 전용', { 0: detail.versionNumber }),
          })}
          renderCategory={(read) => (
            <SharedCategoryWorkspace
              category={read}
              workspaceName={meta.workspaceName}
              documentCount={documents.length}
              documentList={
                <CategoryDocumentList
                  documents={documents}
                  onSelectDocument={chosen.view.onSelectDocument}
                />
              }
            />
          )}
        />
      </PaneKindContext>
    </main>
  )
}

/** On a phone the page itself scrolls. Who chooses a category goes on in the tree above it. */
function useBeginningAtTop({ key, selection: { kind } }: OpenReading) {
  const content = useRef<HTMLElement>(null)
  // biome-ignore lint/correctness/useExhaustiveDependencies: another document begins anew
  useLayoutEffect(() => {
    const isTopInSight = (content.current?.getBoundingClientRect().top ?? 0) >= 0
    if (kind === 'document' || !isTopInSight) document.documentElement.scrollTop = 0
  }, [key, kind])
  return content
}

interface InformationBarProps {
  readonly meta: PublicShareLinkMeta
  readonly versionNumber: number | undefined
}

function InformationBar({ meta, versionNumber }: InformationBarProps) {
  const t = useTranslator()
  return (
    <div className="public-share-topbar">
      <Badge tone="accent">{t('읽기 전용')}</Badge>
      <Badge>{brandNameOf(meta)}</Badge>
      <Badge>{t('공유자 ') + meta.createdByName}</Badge>
      <Badge>{publicLinkExpiryLabel(meta)}</Badge>
      {versionNumber !== undefined && (
        <Badge tone="accent">{t('공개 버전 v') + versionNumber}</Badge>
      )}
    </div>
  )
}

const FIRST_PROMPT = {
  kicker: '공개 링크',
  heading: '왼쪽에서 카테고리나 문서를 선택해 주세요',
  phoneHeading: '위에서 카테고리나 문서를 선택해 주세요',
  text: '이 공개 링크에 연결된 문서를 읽기 전용으로 탐색할 수 있으며, 새 배포가 나오면 최신 버전이 자동 반영됩니다.',
}

const DOCUMENT_PROMPT = {
  kicker: '공개 문서 선택',
  heading: '왼쪽에서 문서를 선택해 주세요',
  phoneHeading: '위에서 문서를 선택해 주세요',
  text: '이 공개 링크에 연결된 문서를 읽기 전용으로 확인할 수 있으며, 새 배포가 나오면 최신 버전이 자동 반영됩니다.',
}

function Prompt({ of }: { readonly of: typeof FIRST_PROMPT }) {
  const t = useTranslator()
  const { kicker, heading, phoneHeading, text } = of
  return (
    <div className="public-share-prompt">
      <p className="auth-eyebrow">{t(kicker)}</p>
      <h1 className="auth-title is-wide">{t(heading)}</h1>
      <h1 className="auth-title is-phone">{t(phoneHeading)}</h1>
      <p className="auth-lead">{t(text)}</p>
    </div>
  )
}
