import { useState } from 'react'
import { errorText } from '../core/errorText.ts'
import { isApiReadCancelled } from '../core/http/apiError.ts'
import { trackRequest } from '../core/http/requestActivity.ts'
import { failed, type Message } from '../core/message.ts'
import { useScreenContext } from '../core/screens/screenContext.ts'
import { alertWhoBegan, whileSignedIn } from '../core/session/whileSignedIn.ts'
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

/** The exports of a page: one at a time. What has begun is saved, also when the page is left. */
export function useExports(place: ExportPlace, source: ReadingSource): Exports {
  const { brandingName, brandingLogoDataUrl, hideQuorvaneBranding } = useScreenContext().workspace
  const branding = { name: brandingName, logoDataUrl: brandingLogoDataUrl, hideQuorvaneBranding }
  const setting = { place, source, branding }
  const { running, run } = useExclusiveRun<ExportFormat>(source.key)
  const [messages, setMessages] = useState<readonly Message[]>([])

  const start: Exports['start'] = (format, subject) => {
    if (running) return
    setMessages([])
    void run(format, (signal) =>
      whileSignedIn(async (signedIn) => {
        const otherwise = EXPORT_TEXTS[place][subject.sourceType][format].failed
        const outcome = await trackRequest(
          () => exportDocuments(format, subject, setting, signedIn),
          format === 'PDF' ? PDF_NOTICE : 'own',
        ).catch((failure: unknown) => [
          // The reads that end with a session would say that they were cancelled.
          failed(
            signedIn.aborted || isApiReadCancelled(failure)
              ? otherwise
              : errorText(failure, otherwise),
          ),
        ])
        if (!signal.aborted) return setMessages(outcome)
        const failure = outcome.find(({ tone }) => tone === 'error')
        if (failure) await alertWhoBegan(signedIn, failure.text)
      }),
    )
  }
  return { isExporting: running !== null, messages, start }
}

const PDF_NOTICE = {
  label: 'PDF를 만들고 있어요',
  detail: '완료되면 저장됩니다. 다른 메뉴를 사용해도 됩니다.',
}
