import { CircleAlert, CircleCheck, Info } from 'lucide-react'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { PassingMessage } from '../../../core/state/usePassingMessage.ts'
import './parts.css'

const ICONS = { success: CircleCheck, error: CircleAlert, muted: Info }

/** Keeps its room while it is empty, so that nothing moves when a message comes. */
export function ToolFeedback({ message: { text, tone } }: { readonly message: PassingMessage }) {
  const t = useTranslator()
  const Icon = ICONS[tone]
  return (
    <StatusLine tone={tone} className="app-tools-feedback">
      {text && <Icon />}
      {t(text)}
    </StatusLine>
  )
}
