import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './RequiredMark.css'

/** After the type of a field that is read, where no column says whether it is required. */
export function RequiredMark() {
  const t = useTranslator()
  return <strong className="docs-required">{t('필수')}</strong>
}
