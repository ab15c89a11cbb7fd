import { Info } from 'lucide-react'
import { useRef, useState } from 'react'
import type { ImportPreview } from '../../../contract/api/imports.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { Spinner } from '../../core/components/Spinner.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { TabPanel, Tabs } from '../../core/components/Tabs.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { useUnsaved } from '../../core/dialogs/unsavedWork.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { Message } from '../../core/message.ts'
import {
  type ImportSourceKind,
  UNCATEGORIZED_NAME,
  uncategorizedNameOf,
} from '../../model/interchange/importSource.ts'
import { importDialogTexts, importKindItems } from './dialogTexts.ts'
import { ImportExplanation } from './ImportExplanation.tsx'
import { ImportPreviewPane } from './ImportPreviewPane.tsx'
import { ImportSourcePane } from './ImportSourcePane.tsx'
import { applicableCountOf } from './importOperations.ts'
import './DocumentImportDialog.css'

export interface DocumentImportDialogProps {
  readonly importType: ImportSourceKind
  readonly sourceDraft: string
  /** Empty when the text was typed. */
  readonly fileName: string
  readonly uncategorizedCategoryName: string
  readonly openApiSourceUrl: string
  readonly preview: ImportPreview | null
  readonly message: Message
  readonly isPreviewLoading: boolean
  readonly isImporting: boolean
  readonly onImportTypeChange: (kind: ImportSourceKind) => void
  readonly onSourceDraftChange: (text: string) => void
  readonly onUncategorizedCategoryNameChange: (name: string) => void
  readonly onOpenApiSourceUrlChange: (url: string) => void
  readonly onSelectFile: (file: File | null | undefined) => void
  readonly onClearFile: () => void
  readonly onClose: () => void
  readonly onImport: () => void
}

const PANEL_ID = 'document-import'

/** The source on the left, what an import of it will do on the right. */
export function DocumentImportDialog(props: DocumentImportDialogProps) {
  useAppLanguage()
  const { importType, uncategorizedCategoryName, preview, message, isImporting, onClose } = props
  const sourceField = useRef<HTMLDivElement>(null)
  const isFilled = props.sourceDraft !== '' || props.openApiSourceUrl !== ''
  useUnsaved(isFilled, 'workspace')
  const texts = importDialogTexts(importType)
  const documentCount = preview ? applicableCountOf(preview, importType) : 0
  // A newer file may bring no more than a new address.
  const applicableCount = documentCount || (preview?.changedCategoryCount ?? 0)
  // Once folded they stay so: the preview goes and comes with each change of the text.
  const [isFolded, setFolded] = useState(false)
  if (preview && !isFolded) setFolded(true)
  return (
    <Dialog
      width="columns"
      className="docs-import"
      eyebrow={
        <>
          {texts.eyebrow} <Badge tone="accent">{translate('자동 분석 후 반영')}</Badge>
        </>
      }
      title={texts.title}
      description={isFolded ? undefined : texts.description}
      closeLabel={translate('{0} 닫기', { 0: texts.eyebrow })}
      initialFocus={sourceField}
      isBusy={isImporting}
      needsAnswer={isFilled}
      onClose={onClose}
      footer={
        <>
          <p className="docs-import-note">
            <Info />
            {preview
              ? texts.commitNote
              : translate('파일을 선택하거나 원본을 입력하면 가져올 문서를 자동으로 분석합니다.')}
          </p>
          <Button size="md" disabled={isImporting} onClick={onClose}>
            {translate('취소')}
          </Button>
          <Button
            size="md"
            kind="primary"
            disabled={applicableCount === 0 || props.isPreviewLoading}
            busy={isImporting}
            onClick={props.onImport}
          >
            {isImporting && <Spinner />}
            {commitLabel(props, documentCount, applicableCount)}
          </Button>
        </>
      }
    >
      <div className="docs-import-body">
        <div className="docs-import-head">
          <Tabs
            label={translate('가져오기 유형')}
            className="docs-import-kinds"
            panelId={PANEL_ID}
            tabs={importKindItems().map(({ kind, icon, label, hint }) => ({
              id: kind,
              icon,
              label: (
                <>
                  {label} <small>{hint}</small>
                </>
              ),
              disabled: isImporting,
            }))}
            active={importType}
            onChange={props.onImportTypeChange}
          />
          <TextField
            className="docs-import-uncategorized"
            label={translate('기본 카테고리명')}
            labelPlace="beside"
            size="sm"
            placeholder={UNCATEGORIZED_NAME}
            maxLength={80}
            disabled={isImporting}
            value={uncategorizedCategoryName}
            onChange={props.onUncategorizedCategoryNameChange}
          />
        </div>
        <div className={isFolded ? 'docs-import-notes is-folded' : 'docs-import-notes'}>
          {isFolded ? (
            <ImportExplanation texts={texts} />
          ) : (
            <p className="docs-import-rule">{texts.rule}</p>
          )}
          <StatusLine tone={message.tone} className="docs-import-message">
            {message.text}
          </StatusLine>
        </div>
        <TabPanel id={PANEL_ID} active={importType} className="docs-import-panes">
          <ImportSourcePane
            {...props}
            texts={texts}
            showsHint={!isFolded}
            sourceField={sourceField}
          />
          <ImportPreviewPane
            importType={importType}
            preview={preview}
            isLoading={props.isPreviewLoading}
            applicableCount={applicableCount}
            uncategorizedName={uncategorizedNameOf(props)}
            emptyNote={texts.previewNote}
          />
        </TabPanel>
      </div>
    </Dialog>
  )
}

function commitLabel(
  { isImporting, preview }: DocumentImportDialogProps,
  documentCount: number,
  applicableCount: number,
): string {
  if (isImporting) return translate('가져오는 중')
  if (!preview) return translate('문서함으로 가져오기')
  if (documentCount > 0) return translate('문서 {0}건 반영', { 0: documentCount })
  return applicableCount > 0
    ? translate('기본 URL {0}건 반영', { 0: applicableCount })
    : translate('가져올 문서 없음')
}
