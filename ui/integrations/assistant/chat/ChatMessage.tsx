import { ArrowRight, TriangleAlert } from 'lucide-react'
import type { ReactNode } from 'react'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { AssistantMessage, Shortcut } from '../answers/message.ts'
import { MiniMarkdown } from './MiniMarkdown.tsx'

interface ChatMessageProps {
  readonly message: AssistantMessage
  readonly onShortcut: (shortcut: Shortcut) => void
  /** Its proposals. */
  readonly children: ReactNode
}

export function ChatMessage({ message, onShortcut, children }: ChatMessageProps) {
  const t = useTranslator()
  const { role, content, uiCopy, warnings = [], shortcuts = [] } = message
  return (
    <div className={`ai-assistant-message is-${role}`}>
      <div className="ai-markdown">
        <MiniMarkdown content={uiCopy ? t(content) : content} />
      </div>
      {warnings.length > 0 && (
        <p className="ai-warning">
          <TriangleAlert />
          {warnings.join(' · ')}
        </p>
      )}
      {children}
      {shortcuts.length > 0 && (
        <fieldset className="ai-shortcuts" aria-label={t('추천 바로가기')}>
          {shortcuts.map((shortcut, index) => (
            // biome-ignore lint/suspicious/noArrayIndexKey: the list never changes
            <button key={index} type="button" onClick={() => onShortcut(shortcut)}>
              <span>
                <b>{t(shortcut.label)}</b>
                <small>{t(shortcut.description)}</small>
              </span>
              <ArrowRight />
            </button>
          ))}
        </fieldset>
      )}
    </div>
  )
}
