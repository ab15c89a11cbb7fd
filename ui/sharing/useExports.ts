import { useState } from 'react'
import { errorText } from '../core/errorText.ts'
import { failed, type Message } from '../core/message.ts'
import { useScreenContext } from '../core/screens/screenContext.ts'
import { useExclusiveRun } from '../core/state/useExclusiveRun.ts'
import type { ReadingSource } from '../editors/reading/readingSource.ts'
import { type ExportSubject, exportDocuments } from './exportDocuments.ts'
import { EXPORT_TEXTS, type ExportFormat, type ExportPlace } from './exportTexts.ts'

export interface Exports {
  readonly isExporting: boolean
  /** What became of the last one, for the status lines of the page. */
  readonly messages: readonly Message[]
  readonly start: (format: ExportFormat, subject: ExportSubject) => void
}

/** The exports of a page: one at a time, and none outlives the page. */
export function useExports(place: ExportPlace, source: ReadingSource): Exports {
  const { brandingName, brandingLogoDataUrl, hideQuorvaneBranding } = useScreenContext().workspace
  const branding = { name: brandingName, logoDataUrl: brandingLogoDataUrl, hideQuorvaneBranding }
  const setting = { place, source, branding }
  const { running, run } = useExclusiveRun<ExportFormat>(source.key)
  const [messages, setMessages] = useState<readonly Message[]>([])

  const start: Exports['start'] = (format, subject) => {
    if (running) return
    setMessages([])
    void run(format, async (signal) => {
      const otherwise = EXPORT_TEXTS[place][subject.sourceType][format].failed
      const outcome = await exportDocuments(format, subject, setting, signal).catch(
        (failure: unknown) => [failed(errorText(failure, otherwise))],
      )
      if (!signal.aborted) setMessages(outcome)
    })
  }
  return { isExporting: running !== null, messages, start }
}
