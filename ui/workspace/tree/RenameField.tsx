import { type KeyboardEvent, useLayoutEffect, useRef, useState } from 'react'
import { inputClassName } from '../../core/components/Field.tsx'
import { isComposing } from '../../core/keyboard/isComposing.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './RenameField.css'

interface RenameFieldProps {
  readonly name: string
  /** Answers whether the name was stored; if not, the field stays with what was typed. */
  readonly onRename: (name: string) => Promise<boolean>
  readonly onEnd: () => void
}

/** Enter and leaving the field store the name, Escape gives up. */
export function RenameField({ name, onRename, onEnd }: RenameFieldProps) {
  const t = useTranslator()
  const input = useRef<HTMLInputElement>(null)
  const [text, setText] = useState(name)
  const [isSaving, setSaving] = useState(false)
  // The field loses the focus as it goes away, which must not store anything.
  const hasEnded = useRef(false)

  useLayoutEffect(() => {
    const field = input.current
    const row = field?.closest('.app-tree-row')
    field?.focus()
    field?.select()
    return () => {
      if (document.activeElement !== field) return
      queueMicrotask(() => row?.querySelector<HTMLElement>('.app-tree-main')?.focus())
    }
  }, [])

  const end = () => {
    hasEnded.current = true
    onEnd()
  }
  const commit = async () => {
    if (hasEnded.current || isSaving) return
    const typed = text.trim()
    if (typed === '' || typed === name) return end()
    setSaving(true)
    if (await onRename(typed)) end()
    else setSaving(false)
  }
  const handleKey = (event: KeyboardEvent) => {
    if (isComposing(event) || (event.key !== 'Enter' && event.key !== 'Escape')) return
    event.preventDefault()
    if (event.key === 'Enter') void commit()
    else if (!isSaving) end()
  }

  return (
    <input
      ref={input}
      className={inputClassName('sm', 'docs-tree-rename')}
      aria-label={t('카테고리 이름')}
      value={text}
      readOnly={isSaving}
      onChange={(event) => setText(event.currentTarget.value)}
      onKeyDown={handleKey}
      onBlur={commit}
    />
  )
}
