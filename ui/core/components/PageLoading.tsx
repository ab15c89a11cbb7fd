import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { Spinner } from './Spinner.tsx'
import './PageLoading.css'

/** Fills the window until its page is there. */
export function PageLoading() {
  useAppLanguage()
  return (
    <div role="status" className="app-loading-fallback">
      <Spinner />
      {translate('화면을 불러오고 있어요')}
    </div>
  )
}
