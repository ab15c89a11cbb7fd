import { Eye } from 'lucide-react'
import { type CSSProperties, memo, type ReactNode, useRef, useState } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { AddBlockMenu } from './AddBlockMenu.tsx'
import type { TextBlock } from './blocks.ts'
import { TextBlockCard, type TextBlockCardProps } from './TextBlockCard.tsx'
import { TextDocumentPreviewDialog } from './TextDocumentPreviewDialog.tsx'
import { useBlockList } from './useBlockList.ts'
import { textBlocksToHtml } from './writeBlocks.ts'
import './TextBlockEditor.css'

interface TextBlockEditorProps {
  readonly body: string
  /** Another one has the body read anew, which is else read once. */
  readonly formKey: number
  /** Gets the body after each edit. */
  readonly onChange: (body: string) => void
  /** Stands above the blocks. */
  readonly header: ReactNode
  readonly previewTitle: string
  readonly previewDescription: string
}

/** The body of a guide as a column of cards, one for each block. */
export function TextBlockEditor({
  body,
  formKey,
  onChange,
  header,
  previewTitle,
  previewDescription,
}: TextBlockEditorProps) {
  const t = useTranslator()
  const { runs, commands } = useBlockList(body, formKey, onChange)
  const firstRun = runs.findIndex((blocks) => blocks.length > 0)
  const lastRun = runs.findLastIndex((blocks) => blocks.length > 0)
  const [isPreviewOpen, setPreviewOpen] = useState(false)
  const addButton = useRef<HTMLButtonElement>(null)
  return (
    <div className="guide-canvas">
      <div className="guide-canvas-head">
        <Button
          kind="ghost"
          className="guide-canvas-preview"
          icon={Eye}
          onClick={() => setPreviewOpen(true)}
        >
          {t('미리 보기')}
        </Button>
        {header}
      </div>
      {firstRun < 0 && <EmptyState title={t('블록을 추가해 문서를 작성하세요.')} />}
      {runs.map((blocks, index) => (
        <BlockRun
          // biome-ignore lint/suspicious/noArrayIndexKey: a run never changes its place
          key={index}
          blocks={blocks}
          isFirst={index === firstRun}
          isLast={index === lastRun}
          commands={commands}
          lastFocus={addButton}
        />
      ))}
      <AddBlockMenu ref={addButton} onAdd={commands.add} />
      {isPreviewOpen && (
        <DialogPortal>
          <TextDocumentPreviewDialog
            title={previewTitle}
            description={previewDescription}
            content={textBlocksToHtml(runs.flat())}
            onClose={() => setPreviewOpen(false)}
          />
        </DialogPortal>
      )}
    </div>
  )
}

interface BlockRunProps extends Omit<TextBlockCardProps, 'block'> {
  readonly blocks: readonly TextBlock[]
}

const BlockRun = memo(function BlockRun({ blocks, isFirst, isLast, ...shared }: BlockRunProps) {
  if (blocks.length === 0) return null
  return (
    <div className="guide-block-run" style={{ '--blocks': blocks.length } as CSSProperties}>
      {blocks.map((block, index) => (
        <TextBlockCard
          key={block.id}
          block={block}
          isFirst={isFirst && index === 0}
          isLast={isLast && index === blocks.length - 1}
          {...shared}
        />
      ))}
    </div>
  )
})
