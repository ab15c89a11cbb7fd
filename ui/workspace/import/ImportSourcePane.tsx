import { FileUp, Trash2 } from 'lucide-react'
import { type DragEvent, type RefObject, useEffect, useId, useRef, useState } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { LatePart } from '../../core/components/LatePart.tsx'
import { TextField } from '../../core/components/TextField.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { DocumentImportDialogProps } from './DocumentImportDialog.tsx'
import { ACCEPTED_FILES, type ImportDialogTexts } from './dialogTexts.ts'

interface ImportSourcePaneProps extends DocumentImportDialogProps {
  readonly texts: ImportDialogTexts
  readonly showsHint: boolean
  readonly sourceField: RefObject<HTMLDivElement | null>
}

export function ImportSourcePane(props: ImportSourcePaneProps) {
  useAppLanguage()
  const { importType, fileName, openApiSourceUrl, isImporting, texts } = props
  const titleId = useId()
  const fileChooser = useRef<HTMLInputElement>(null)
  const usesUrl = importType === 'openapi' && openApiSourceUrl.trim() !== ''
  const drop = useFileDrop(!usesUrl && !isImporting, props.onSelectFile)
  const fileLabel = fileName || translate('파일 선택')
  const status = sourceStatus(props, usesUrl, drop.isOver)
  return (
    <section
      className={joinClassNames('docs-import-pane', drop.isOver && 'is-drop-target')}
      aria-labelledby={titleId}
      {...drop.handlers}
    >
      <header className="docs-import-pane-head">
        <h3 id={titleId}>{translate('원본 입력')}</h3>
        <input
          key={importType}
          ref={fileChooser}
          type="file"
          hidden
          accept={ACCEPTED_FILES[importType]}
          onChange={({ currentTarget }) => {
            props.onSelectFile(currentTarget.files?.[0])
            // The same file may be chosen again.
            currentTarget.value = ''
          }}
        />
        <Button
          icon={FileUp}
          className="docs-import-file"
          disabled={usesUrl || isImporting}
          title={
            usesUrl
              ? translate('OpenAPI URL 입력 중에는 파일 선택을 사용할 수 없습니다.')
              : fileLabel
          }
          onClick={() => fileChooser.current?.click()}
        >
          <span className="ui-truncate">{fileLabel}</span>
        </Button>
        {fileName && (
          <IconButton
            icon={Trash2}
            label={translate('선택한 파일 삭제')}
            disabled={isImporting}
            onClick={props.onClearFile}
          />
        )}
      </header>
      {props.showsHint && <p className="docs-import-hint">{texts.sourceHint}</p>}
      {importType === 'openapi' && (
        <TextField
          label="OpenAPI URL"
          type="url"
          placeholder="https://docs.example.com/openapi.yaml"
          disabled={isImporting}
          value={openApiSourceUrl}
          onChange={props.onOpenApiSourceUrlChange}
        />
      )}
      <p
        className={joinClassNames('docs-import-status', (usesUrl || fileName) && 'is-active')}
        title={status}
      >
        {status}
      </p>
      <div ref={props.sourceField} tabIndex={-1} className="docs-import-source">
        <LatePart load={loadEditor}>
          {(Editor) => (
            <Editor
              label={translate('원본 입력')}
              placeholder={texts.placeholder}
              readOnly={isImporting}
              value={props.sourceDraft}
              onChange={props.onSourceDraftChange}
            />
          )}
        </LatePart>
      </div>
    </section>
  )
}

const loadEditor = async () => (await import('./ImportSourceEditor.tsx')).ImportSourceEditor

function sourceStatus(
  { fileName, isPreviewLoading }: ImportSourcePaneProps,
  usesUrl: boolean,
  isFileOver: boolean,
): string {
  if (usesUrl) {
    return translate(
      '입력 소스: OpenAPI URL을 사용합니다. URL 입력 중에는 파일 선택을 사용할 수 없습니다.',
    )
  }
  if (fileName) {
    return isPreviewLoading
      ? translate('선택한 파일을 분석 중입니다: {0}', { 0: fileName })
      : translate('선택한 파일: {0}', { 0: fileName })
  }
  return isFileOver
    ? translate('여기에 파일을 놓으면 내용을 불러옵니다.')
    : translate('파일을 드래그하거나 선택하지 않으면 아래 텍스트를 그대로 사용합니다.')
}

/** Takes files dropped on the element; one dropped beside it must not replace the page either. */
function useFileDrop(isEnabled: boolean, onDrop: (file: File | undefined) => void) {
  const [isOver, setIsOver] = useState(false)
  useEffect(() => {
    // The answer to it decides about a drop right after the pointer has come to another element.
    window.addEventListener('dragenter', keepPage)
    window.addEventListener('dragover', keepPage)
    window.addEventListener('drop', keepPage)
    return () => {
      window.removeEventListener('dragenter', keepPage)
      window.removeEventListener('dragover', keepPage)
      window.removeEventListener('drop', keepPage)
    }
  }, [])
  return {
    isOver: isOver && isEnabled,
    handlers: {
      onDragOver: (event: DragEvent) => setIsOver(hasFiles(event)),
      onDragLeave: (event: DragEvent<HTMLElement>) => {
        // Between the elements inside it, the file is still over the pane.
        const { relatedTarget } = event
        if (!(relatedTarget instanceof Node && event.currentTarget.contains(relatedTarget))) {
          setIsOver(false)
        }
      },
      onDrop: (event: DragEvent) => {
        setIsOver(false)
        if (isEnabled && hasFiles(event)) onDrop(event.dataTransfer.files[0])
      },
    },
  }
}

/** Dragged text keeps its usual way into fields. */
function keepPage(event: globalThis.DragEvent): void {
  if (hasFiles(event)) event.preventDefault()
}

function hasFiles({ dataTransfer }: Pick<globalThis.DragEvent, 'dataTransfer'>): boolean {
  return dataTransfer?.types.includes('Files') ?? false
}
