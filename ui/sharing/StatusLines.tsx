import { StatusLine } from '../core/components/StatusLine.tsx'
import { useTranslator } from '../core/language/useAppLanguage.ts'
import type { Message } from '../core/message.ts'

/** The messages that have a text, each in its tone, for the status place of a navigation pane. */
export function StatusLines({ messages }: { readonly messages: readonly Message[] }) {
  const t = useTranslator()
  return messages.map(
    ({ text, tone }, place) =>
      text && (
        // biome-ignore lint/suspicious/noArrayIndexKey: two places may say the same
        <StatusLine key={`${place} ${text}`} tone={tone} className="ui-status-confirm">
          {t(text)}
        </StatusLine>
      ),
  )
}
