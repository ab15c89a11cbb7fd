import { type CSSProperties, memo, useId, useState } from 'react'
import type { ImportOperation, ImportPreview } from '../../../contract/api/imports.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Banner } from '../../core/components/Banner.tsx'
import { Figure, Figures } from '../../core/components/Figures.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { FilterChips } from '../../core/components/SegmentedControl.tsx'
import { Spinner } from '../../core/components/Spinner.tsx'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { scrollStop } from '../../core/keyboard/scrollStop.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { ImportSourceKind } from '../../model/interchange/importSource.ts'
import { operationStatus } from './importOperations.ts'

interface ImportPreviewPaneProps {
  readonly importType: ImportSourceKind
  readonly preview: ImportPreview | null
  readonly isLoading: boolean
  readonly applicableCount: number
  readonly uncategorizedName: string
  /** Shown until there is a preview. */
  readonly emptyNote: string
}

/** Thousands of rows, which nothing but another preview changes. */
export const ImportPreviewPane = memo(function ImportPreviewPane(props: ImportPreviewPaneProps) {
  useAppLanguage()
  const { importType, preview, isLoading, applicableCount } = props
  const titleId = useId()
  const hasCompared = importType === 'openapi' && (preview?.duplicateOperationCount ?? 0) > 0
  return (
    <section className="docs-import-pane" aria-labelledby={titleId}>
      <header className="docs-import-pane-head">
        <h3 id={titleId}>{translate('미리보기')}</h3>
        {isLoading && (
          <Badge>
            <Spinner /> {translate('분석 중')}
          </Badge>
        )}
        {!isLoading && hasCompared && (
          <Badge tone="warning">{translate('반영 예정 {0}건', { 0: applicableCount })}</Badge>
        )}
      </header>
      {preview ? (
        <PreviewContent {...props} preview={preview} />
      ) : (
        <>
          <p className="docs-import-hint">{translate('가져오기 전 생성될 문서를 확인합니다.')}</p>
          <p className="docs-import-empty">{props.emptyNote}</p>
        </>
      )}
    </section>
  )
})

type PreviewFilter = 'all' | 'duplicates' | 'warnings'

interface OperationGroup {
  readonly name: string
  readonly description: string | null
  readonly operations: readonly ImportOperation[]
}

function PreviewContent({
  importType,
  preview,
  uncategorizedName,
}: ImportPreviewPaneProps & { readonly preview: ImportPreview }) {
  useAppLanguage()
  const [filter, setFilter] = useState<PreviewFilter>('all')
  const { duplicateOperationCount, warnings, uncategorizedOperations } = preview
  const showsWarnings = warnings.length > 0 && filter !== 'duplicates'
  const groups = filterGroups(
    [
      ...preview.categories,
      {
        name: translate('{0} 문서', { 0: uncategorizedName }),
        description: null,
        operations: uncategorizedOperations,
      },
    ],
    filter,
  )
  return (
    <>
      <PreviewFigures importType={importType} preview={preview} />
      <FilterChips
        label={translate('미리보기')}
        options={[
          { value: 'all', label: translate('전체') },
          { value: 'duplicates', label: translate('중복 {0}', { 0: duplicateOperationCount }) },
          { value: 'warnings', label: translate('경고 {0}', { 0: warnings.length }) },
        ]}
        value={filter}
        onChange={setFilter}
      />
      <div ref={scrollStop} className="docs-import-results">
        <div className="docs-import-summary">
          <strong>{preview.documentTitle}</strong>
          {preview.serverUrl && (
            <span>
              {translate('기본 서버: ')}
              {preview.serverUrl}
            </span>
          )}
          <span>{translate('카테고리 {0}개', { 0: preview.categories.length })}</span>
          {uncategorizedOperations.length > 0 && (
            <span>
              {uncategorizedName} {translate('{0}건', { 0: uncategorizedOperations.length })}
            </span>
          )}
        </div>
        {showsWarnings && (
          <Banner tone="warning" title={translate('가져오기 경고')}>
            <ul ref={scrollStop} className="docs-import-warnings">
              {warnings.map((warning) => (
                <li key={warning}>{withWholeOperations(translate(warning))}</li>
              ))}
            </ul>
          </Banner>
        )}
        {groups.map((group, index) => (
          // biome-ignore lint/suspicious/noArrayIndexKey: several categories may have one name
          <OperationList key={index} group={group} importType={importType} />
        ))}
        {!showsWarnings && groups.length === 0 && (
          <p className="docs-import-empty">{emptyText(filter)}</p>
        )}
      </div>
    </>
  )
}

/** A method stays on the line of its path. */
const withWholeOperations = (text: string) => text.replace(/([A-Z]) \//g, '$1\u00a0/')

function PreviewFigures({
  importType,
  preview,
}: Pick<ImportPreviewPaneProps, 'importType'> & { readonly preview: ImportPreview }) {
  useAppLanguage()
  const countText = (count = 0) => translate('{0}건', { 0: count })
  return (
    <Figures size="xs">
      <Figure label={translate('감지')} value={preview.detectedFormat} />
      <Figure label={translate('버전')} value={preview.version || '-'} />
      <Figure label={translate('문서')} value={countText(preview.totalOperationCount)} />
      <Figure label={translate('중복')} value={countText(preview.duplicateOperationCount)} />
      {importType === 'openapi' && (
        <>
          <Figure
            label={translate('수정::state')}
            value={countText(preview.changedDuplicateCount)}
          />
          <Figure label={translate('충돌')} value={countText(preview.conflictDuplicateCount)} />
        </>
      )}
    </Figures>
  )
}

function OperationList({
  group,
  importType,
}: {
  readonly group: OperationGroup
  readonly importType: ImportSourceKind
}) {
  useAppLanguage()
  return (
    <section className="docs-import-group">
      <header>
        <h4>{group.name}</h4>
        <Badge>{translate('{0}건', { 0: group.operations.length })}</Badge>
        {group.description && <p className="docs-import-hint">{group.description}</p>}
      </header>
      {batchesOf(group.operations).map((rows) => (
        <ul key={rows[0]?.operationKey} style={{ '--rows': rows.length } as CSSProperties}>
          {rows.map((operation) => (
            <OperationRow
              key={operation.operationKey}
              operation={operation}
              importType={importType}
            />
          ))}
        </ul>
      ))}
    </section>
  )
}

/** So many rows are drawn together. */
const BATCH = 100

const batchesOf = (rows: readonly ImportOperation[]) =>
  Array.from({ length: Math.ceil(rows.length / BATCH) }, (_, index) =>
    rows.slice(index * BATCH, (index + 1) * BATCH),
  )

function OperationRow({
  operation,
  importType,
}: {
  readonly operation: ImportOperation
  readonly importType: ImportSourceKind
}) {
  useAppLanguage()
  const status = operationStatus(operation, importType)
  const sections = operation.changedSections?.map((section) => translate(section)) ?? []
  return (
    <li className={joinClassNames('docs-import-operation', status.isSkipped && 'is-skipped')}>
      <div>
        <MethodBadge method={operation.method} size="detail" />
        <code>{operation.endpoint}</code>
        <Badge tone={status.tone}>{status.label}</Badge>
      </div>
      <p>{operation.title}</p>
      <ul className="docs-import-facts">
        <li>{translate('파라미터 {0}', { 0: operation.parameterCount })}</li>
        <li>{translate('헤더 {0}', { 0: operation.headerCount })}</li>
        <li>{translate('요청 {0}', { 0: operation.requestBodyFormat })}</li>
        <li>{translate('응답 {0}', { 0: operation.responseBodyFormat })}</li>
        <li>{translate('오류 {0}', { 0: operation.errorResponseCount })}</li>
        {sections.length > 0 && <li>{translate('변경: {0}', { 0: sections.join(' · ') })}</li>}
      </ul>
    </li>
  )
}

/** The groups that have something to show. */
function filterGroups(groups: readonly OperationGroup[], filter: PreviewFilter): OperationGroup[] {
  if (filter === 'warnings') return []
  return groups
    .map((group) => ({
      ...group,
      operations:
        filter === 'all' ? group.operations : group.operations.filter(({ duplicate }) => duplicate),
    }))
    .filter(({ operations }) => operations.length > 0)
}

function emptyText(filter: PreviewFilter): string {
  switch (filter) {
    case 'all':
      return translate('표시할 문서가 없습니다.')
    case 'duplicates':
      return translate('같은 메서드/경로 문서가 없습니다.')
    case 'warnings':
      return translate('가져오기 경고가 없습니다.')
  }
}
