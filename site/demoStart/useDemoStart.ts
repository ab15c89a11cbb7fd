import { useRef, useState } from 'react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { setAppLanguage } from '../../ui/core/language/languageStore.ts'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import type { DemoStart } from '../loadPage.tsx'

export interface DemoStarter {
  readonly isStarting: boolean
  /** Why the last start failed, in the page's language. */
  readonly error: string | null
  /** Does nothing while a start runs. */
  readonly start: () => void
}

/** With a `language` the demo opens in it; without, in the one that the visitor chose last. */
export function useDemoStart(onDemoStart: DemoStart, language?: AppLanguage): DemoStarter {
  const [phase, setPhase] = useState<'idle' | 'starting' | 'failed'>('idle')
  const isInFlight = useRef(false)

  async function start() {
    if (isInFlight.current) return
    isInFlight.current = true
    setPhase('starting')
    try {
      if (language) await setAppLanguage(language)
      await onDemoStart()
      setPhase('idle')
    } catch {
      // The browser's own words about a module help no visitor.
      setPhase('failed')
    } finally {
      isInFlight.current = false
    }
  }

  const t = createSiteTranslator(language ?? 'ko')
  return {
    isStarting: phase === 'starting',
    error: phase === 'failed' ? t('데모 화면을 불러오지 못했습니다. 다시 시도해 주세요.') : null,
    start: () => void start(),
  }
}
