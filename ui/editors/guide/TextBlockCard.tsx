import { Copy, Pencil, Trash2 } from 'lucide-react'
import { memo, type RefObject, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import { Button } from '../../core/components/Button.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { MoveButtons } from '../../core/components/MoveButtons.tsx'
import { useRemoval } from '../../core/dialogs/useRemoval.ts'
import { keepDrawn } from '../../core/display/keepDrawn.ts'
import { skipSecondPress } from '../../core/keyboard/secondPress.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { isWrittenIn } from '../../model/isWrittenIn.ts'
import { GuideHtmlView } from '../reading/guide/GuideHtmlView.tsx'
import { keepTextInPlace } from '../richText/keepTextInPlace.ts'
import { pressedPlace } from '../richText/pressedPlace.ts'
import { BLOCK_KINDS } from './blockKinds.ts'
import { createTextBlock, type TextBlock } from './blocks.ts'
import { BlockForm } from './forms/BlockForm.tsx'
import type { BlockCommands } from './useBlockList.ts'
import { storedSectionOf } from './writeBlocks.ts'
import './TextBlockCard.css'

export interface TextBlockCardProps {
  readonly block: TextBlock
  readonly isFirst: boolean
  readonly isLast: boolean
  readonly commands: BlockCommands
  /** Gets the focus when the only block is deleted. */
  readonly lastFocus: RefObject<HTMLElement | null>
}

/** One block: closed, it looks as it will read; open, it shows the form of its kind. */
export const TextBlockCard = memo(function TextBlockCard(props: TextBlockCardProps) {
  const { block, commands } = props
  const t = useTranslator()
  const [isOpen, setOpen] = useState(false)
  const [pressed, setPressed] = useState<CaretPosition | null>(null)
  const card = useRef<HTMLElement>(null)
  const { icon: Icon, title, description } = BLOCK_KINDS[block.type]

  // The pressed button goes away. Rich text takes the focus by itself.
  const show = (open: boolean, place: CaretPosition | null = null) => {
    keepDrawn(card.current?.closest<HTMLElement>('.guide-block-run'))
    flushSync(() => {
      setOpen(open)
      setPressed(place)
    })
    skipSecondPress()
    if (card.current?.contains(document.activeElement)) return
    focusIn(card.current, open ? '.guide-form :is(input, textarea, select)' : 'button')
  }

  if (!isOpen) {
    const label = t('{0} 편집', { 0: t(title) })
    return (
      <article ref={card} className="guide-block">
        <BlockPreview block={block} label={label} onOpen={(place) => show(true, place)} />
        <div className="guide-block-actions">
          <IconButton size="xs" icon={Pencil} label={label} onClick={() => show(true)} />
          <BlockButtons {...props} card={card} />
        </div>
      </article>
    )
  }
  return (
    <article ref={card} className="guide-block is-open" aria-label={t(title)}>
      <header ref={keepTextInPlace} className="guide-block-head">
        <Icon />
        <strong>{t(title)}</strong>
        <p>{t(description)}</p>
        <div className="guide-block-buttons">
          <Button className="guide-block-done" onClick={() => show(false)}>
            {t('완료')}
          </Button>
          <BlockButtons {...props} card={card} />
        </div>
      </header>
      <BlockForm block={block} pressed={pressed} onChange={commands.replace} />
    </article>
  )
})

interface BlockPreviewProps {
  readonly block: TextBlock
  readonly label: string
  readonly onOpen: (place: CaretPosition | null) => void
}

/** A section that holds nothing but its own frame. */
const EMPTY_SECTION = /^(?:<\/?(?:section|div)[^>]*>)*$/

function BlockPreview({ block, label, onOpen }: BlockPreviewProps) {
  const t = useTranslator()
  const html = storedSectionOf(block)
  return (
    <>
      <button
        type="button"
        ref={keepTextInPlace}
        className="guide-block-opener"
        aria-label={label}
        onClick={(event) => onOpen(pressedPlace(event, event.currentTarget.nextElementSibling))}
      />
      <div className="guide-block-preview" inert>
        {EMPTY_SECTION.test(html) ? (
          <p className="guide-block-blank">{t('내용을 입력하려면 선택하세요.')}</p>
        ) : (
          <GuideHtmlView content={html} {...GUIDE_BODY} />
        )}
      </div>
    </>
  )
}

function BlockButtons({
  block,
  isFirst,
  isLast,
  commands,
  lastFocus,
  card,
}: TextBlockCardProps & { readonly card: RefObject<HTMLElement | null> }) {
  const t = useTranslator()
  const remove = useRemoval()
  const { id } = block
  const move = (direction: 'up' | 'down', button: HTMLElement) => {
    flushSync(() => commands.move(id, direction === 'up' ? -1 : 1))
    // Its neighbour may be higher than the pane.
    button.scrollIntoView({ block: 'nearest' })
  }
  const removeBlock = () => {
    const isWritten = isWrittenIn(block, createTextBlock(block.type))
    void remove(isWritten ? t(BLOCK_KINDS[block.type].title) : null, () => {
      const neighbour = card.current && neighbourOf(card.current)
      commands.remove(id)
      if (neighbour) focusIn(neighbour, 'button')
      else lastFocus.current?.focus()
    })
  }
  return (
    <>
      <MoveButtons
        labels={{ up: t('블록을 위로 이동'), down: t('블록을 아래로 이동') }}
        canMoveUp={!isFirst}
        canMoveDown={!isLast}
        onMove={move}
      />
      <IconButton
        size="xs"
        icon={Copy}
        label={t('블록 복제')}
        onClick={() => commands.duplicate(id)}
      />
      <IconButton size="xs" icon={Trash2} label={t('블록 삭제')} onClick={removeBlock} />
    </>
  )
}

/** The next card, or else the one before. It may lie in another run. */
function neighbourOf(card: Element): Element | undefined {
  const cards = [...(card.closest('.guide-canvas')?.querySelectorAll('.guide-block') ?? [])]
  const index = cards.indexOf(card)
  return cards[index + 1] ?? cards[index - 1]
}

function focusIn(card: Element | null, selector: string): void {
  card?.querySelector<HTMLElement>(selector)?.focus()
}
