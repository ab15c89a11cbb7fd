import type { ReactNode } from 'react'
import type { CategoryPreview } from '../../../contract/api/published.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { ErrorPanel } from '../../core/components/ErrorPanel.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { Skeleton } from '../../core/components/Skeleton.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { DocumentStrip } from '../strip/DocumentStrip.tsx'
import { GuideHtmlView } from './guide/GuideHtmlView.tsx'
import { HeaderTable } from './HeaderTable.tsx'
import { UrlBox } from './UrlBox.tsx'
import './SharedCategoryWorkspace.css'

/** A category as far as it has been read. With neither preview nor error it is loading. */
export interface CategoryReading {
  readonly name: string
  readonly preview: CategoryPreview | null
  readonly error: string | null
  readonly onRetry: () => void
}

interface SharedCategoryWorkspaceProps {
  readonly category: CategoryReading
  readonly workspaceName: string
  readonly documentCount: number
  /** What the documents are called here: "배포 문서" unless given. */
  readonly documentsLabel?: string
  readonly headerActions?: ReactNode
  /** A `CategoryDocumentList` at the side. */
  readonly documentList?: ReactNode
}

/** What holds for all published documents of a category: its base URL, its headers and its guide. */
export function SharedCategoryWorkspace({
  category: { name, preview, error, onRetry },
  workspaceName,
  documentCount,
  documentsLabel,
  headerActions,
  documentList,
}: SharedCategoryWorkspaceProps) {
  useAppLanguage()
  return (
    <DocumentPane
      width="form"
      strip={
        <DocumentStrip
          crumbs={[
            documentsLabel ?? translate('배포 문서'),
            workspaceName,
            translate('카테고리 작업공간'),
          ]}
          title={name}
          badges={
            <>
              <Badge>{translate('카테고리 설정')}</Badge>
              <Badge>
                {translate('{0} {1}건', {
                  0: documentsLabel ?? translate('배포 문서::many'),
                  1: documentCount,
                })}
              </Badge>
            </>
          }
          actions={headerActions}
        />
      }
      rail={documentList}
    >
      {error && <ErrorPanel message={translate(error)} onReload={onRetry} />}
      {preview && <CategorySections preview={preview} />}
      {!preview && !error && <Skeleton label={translate('카테고리 정보를 불러오는 중입니다.')} />}
    </DocumentPane>
  )
}

function CategorySections({ preview }: { readonly preview: CategoryPreview }) {
  useAppLanguage()
  const { baseUrl, categoryHeaders, guideContent } = preview
  return (
    <>
      <section className="docs-shared-category">
        <SectionTitle title={translate('공통 설정')} />
        <p>{translate('이 카테고리에 공통으로 적용되는 URL과 요청 헤더입니다.')}</p>
        {baseUrl && <UrlBox label={translate('기본 URL')} url={baseUrl} />}
        <HeaderTable title={translate('카테고리 공통 헤더')} rows={categoryHeaders} isOpenAtFirst />
        {!baseUrl && categoryHeaders.length === 0 && (
          <EmptyState title={translate('이 카테고리에 저장된 공통 설정이 아직 없습니다.')} />
        )}
      </section>
      <section className="docs-shared-category">
        <SectionTitle title={translate('안내문')} />
        <p>{translate('이 카테고리의 사용 기준과 문서 확인 전 참고사항입니다.')}</p>
        {guideContent.trim() ? (
          <GuideHtmlView content={guideContent.trim()} />
        ) : (
          <EmptyState title={translate('이 카테고리에 저장된 안내문이 아직 없습니다.')} />
        )}
      </section>
    </>
  )
}
