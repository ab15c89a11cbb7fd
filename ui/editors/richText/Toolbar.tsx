import type { Editor } from '@tiptap/core'
import { useEditorState } from '@tiptap/react'
import { Link } from 'lucide-react'
import { SelectField } from '../../core/components/SelectField.tsx'
import { useRovingFocus } from '../../core/keyboard/useRovingFocus.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { type GuideFontSize, guideFontSizeCss } from '../../model/guide/guideFormat.ts'
import { readToolbarState } from './toolbarState.ts'
import {
  alignmentTools,
  blockTools,
  historyTools,
  listTools,
  markTools,
  ruleTool,
  type Tool,
  tableTools,
} from './tools.tsx'

interface ToolbarProps {
  readonly editor: Editor
  readonly allowTables: boolean
  readonly disabled: boolean
  readonly onLink: () => void
}

export function Toolbar({ editor, allowTables, disabled, onLink }: ToolbarProps) {
  const t = useTranslator()
  const state = useEditorState({ editor, selector: () => readToolbarState(editor) })
  const keys = useRovingFocus({ items: '.guide-tool', axis: 'horizontal', ignoresLetters: true })

  const buttons = (tools: readonly Tool[]) =>
    tools.map(({ command, ...tool }) => (
      <ToolbarButton
        key={tool.title}
        {...tool}
        disabled={disabled || tool.disabled}
        onClick={() => command(editor.chain().focus()).run()}
      />
    ))
  const setSize = (size: GuideFontSize) => {
    const cssSize = guideFontSizeCss(size)
    const chain = editor.chain().focus()
    ;(cssSize ? chain.setGuideFontSize(cssSize) : chain.unsetGuideFontSize()).run()
  }

  return (
    <div role="toolbar" aria-label={t('서식')} className="guide-toolbar" {...keys}>
      <div className="guide-tool-group">{buttons(markTools(state))}</div>
      {allowTables && <div className="guide-tool-group">{buttons(tableTools(state))}</div>}
      <div className="guide-tool-group">{buttons(blockTools(state))}</div>
      <div className="guide-tool-group">
        <SelectField
          label={t('글씨 크기')}
          hideLabel
          size="sm"
          className="guide-tool-size"
          options={[
            { value: 'normal', label: t('본문 크기') },
            { value: 'small', label: t('작게') },
            { value: 'large', label: t('크게') },
          ]}
          value={state.fontSize}
          disabled={disabled}
          onChange={setSize}
        />
      </div>
      <div className="guide-tool-group">
        {buttons(listTools(state))}
        <ToolbarButton
          label={<Link />}
          title={t('링크 삽입')}
          active={state.link}
          // A code block holds no marks.
          disabled={disabled || state.codeBlock}
          onClick={onLink}
        />
        {buttons([ruleTool()])}
      </div>
      <div className="guide-tool-group">{buttons(alignmentTools(state))}</div>
      <div className="guide-tool-group is-at-end">{buttons(historyTools(state))}</div>
    </div>
  )
}

type ToolbarButtonProps = Omit<Tool, 'command'> & { readonly onClick: () => void }

function ToolbarButton({ label, title, active, disabled, onClick }: ToolbarButtonProps) {
  return (
    <button
      type="button"
      className="guide-tool"
      title={title}
      aria-label={title}
      aria-pressed={active}
      disabled={disabled}
      // The focus, and with it the selection, stays in the text.
      onMouseDown={(event) => event.preventDefault()}
      onClick={onClick}
    >
      {label}
    </button>
  )
}
