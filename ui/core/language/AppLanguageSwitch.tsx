import { Languages } from 'lucide-react'
import { useState } from 'react'
import type { AppLanguage } from '../../../contract/desktop.ts'
import { Button } from '../components/Button.tsx'
import { SelectField } from '../components/SelectField.tsx'
import { StatusLine } from '../components/StatusLine.tsx'
import { setAppLanguage } from './languageStore.ts'
import { translate } from './translate.ts'
import { useAppLanguage } from './useAppLanguage.ts'

/** Each language is named in itself. */
const LANGUAGE_OPTIONS = [
  { value: 'ko', label: '한국어', lang: 'ko' },
  { value: 'en', label: 'English', lang: 'en' },
] as const

/** Changes the language of the whole application: a button in tight places, else a labelled list. */
export function AppLanguageSwitch({ compact = false }: { readonly compact?: boolean }) {
  const language = useAppLanguage()
  const [isSaving, setIsSaving] = useState(false)
  const [hasFailed, setHasFailed] = useState(false)

  const choose = async (next: AppLanguage) => {
    setIsSaving(true)
    setHasFailed(false)
    try {
      await setAppLanguage(next)
    } catch {
      setHasFailed(true)
    }
    setIsSaving(false)
  }

  const failure = hasFailed && (
    <StatusLine tone="error">
      {translate('언어 설정을 저장하지 못했습니다. 다시 시도해 주세요.')}
    </StatusLine>
  )
  if (!compact) {
    return (
      <>
        <SelectField
          label={translate('사용 언어')}
          hint={translate('이 기기에서 사용하는 앱 언어입니다.')}
          options={LANGUAGE_OPTIONS}
          value={language}
          busy={isSaving}
          onChange={choose}
        />
        {failure}
      </>
    )
  }
  const label = language === 'ko' ? translate('영어로 전환') : translate('한국어로 전환')
  return (
    <>
      <Button
        kind="ghost"
        icon={Languages}
        aria-label={label}
        title={label}
        busy={isSaving}
        onClick={() => choose(language === 'ko' ? 'en' : 'ko')}
      >
        {language === 'ko' ? 'EN' : 'KO'}
      </Button>
      {failure}
    </>
  )
}
