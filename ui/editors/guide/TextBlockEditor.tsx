import { Eye } from 'lucide-react'
import { type ReactNode, useRef, useState } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { AddBlockMenu } from './AddBlockMenu.tsx'
import { TextBlockCard } from './TextBlockCard.tsx'
import { TextDocumentPreviewDialog } from './TextDocumentPreviewDialog.tsx'
import { useBlockList } from './useBlockList.ts'
import { textBlocksToHtml } from './writeBlocks.ts'
import './TextBlockEditor.css'

interface TextBlockEditorProps {
  /** The stored body. It is read once: another body is another `key`. */
  readonly initialValue: string
  /** Gets the body after each edit. It keeps its identity, or every card is drawn anew. */
  readonly onChange: (body: string) => void
  /** Stands above the blocks. */
  readonly header: ReactNode
  readonly previewTitle: string
  readonly previewDescription: string
}

/** The body of a guide as a column of cards, one for each block. */
export function TextBlockEditor({
  initialValue,
  onChange,
  header,
  previewTitle,
  previewDescription,
}: TextBlockEditorProps) {
  const t = useTranslator()
  const { blocks, commands } = useBlockList(initialValue, onChange)
  const [isPreviewOpen, setPreviewOpen] = useState(false)
  const addButton = useRef<HTMLButtonElement>(null)
  return (
    <div className="guide-canvas">
      <div className="guide-canvas-head">
        <Button kind="ghost" icon={Eye} onClick={() => setPreviewOpen(true)}>
          {t('미리 보기')}
        </Button>
        {header}
      </div>
      {blocks.length === 0 && <EmptyState title={t('블록을 추가해 문서를 작성하세요.')} />}
      <div>
        {blocks.map((block, index) => (
          <TextBlockCard
            key={block.id}
            block={block}
            isFirst={index === 0}
            isLast={index === blocks.length - 1}
            commands={commands}
            lastFocus={addButton}
          />
        ))}
      </div>
      <AddBlockMenu ref={addButton} onAdd={commands.add} />
      {isPreviewOpen && (
        <DialogPortal>
          <TextDocumentPreviewDialog
            title={previewTitle}
            description={previewDescription}
            content={textBlocksToHtml(blocks)}
            onClose={() => setPreviewOpen(false)}
          />
        </DialogPortal>
      )}
    </div>
  )
}
