import { useMemo } from 'react'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { usePaintedValue } from '../../core/state/usePaintedValue.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { CategoryInForce } from '../editing.ts'
import { apiExamples } from '../exampleRail/apiExamples.ts'
import { RequestResponseExampleRail } from '../exampleRail/RequestResponseExampleRail.tsx'
import { toReadingDocument } from '../reading/readingDocument.ts'

export type SectionName = 'overview' | 'parameters' | 'headers' | 'body' | 'response'

interface EditorRailProps {
  readonly form: DocumentForm
  readonly category: CategoryInForce
  readonly idOf: (section: SectionName) => string
  readonly onTest: (() => void) | undefined
}

/** The examples of what a save would store. Typing never waits for them. */
export function EditorRail({
  form,
  category: { baseUrl, headers },
  idOf,
  onTest,
}: EditorRailProps) {
  const t = useTranslator()
  const shownForm = usePaintedValue(form)
  const examples = useMemo(
    () => apiExamples(toReadingDocument(shownForm, { baseUrl, headers })),
    [shownForm, baseUrl, headers],
  )
  const links = [
    { id: idOf('overview'), label: t('개요') },
    { id: idOf('parameters'), label: t('파라미터') },
    { id: idOf('headers'), label: t('요청 헤더') },
    { id: idOf('body'), label: t('요청 본문') },
    { id: idOf('response'), label: t('응답') },
  ]
  return <RequestResponseExampleRail examples={examples} links={links} editing onTest={onTest} />
}
