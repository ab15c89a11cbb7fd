import { X } from 'lucide-react'
import type { AppLanguage } from '../../contract/desktop.ts'
import { createSiteTranslator } from '../language/siteTranslator.ts'
import type { Picture } from '../screenshots/index.ts'
import { Screenshot } from '../screenshots/Screenshot.tsx'
import { SiteDialog } from './SiteDialog.tsx'
import './PictureDialog.css'

interface PictureDialogProps {
  /** Null while it is closed. */
  readonly picture: Picture | null
  readonly language?: AppLanguage
  readonly onClose: () => void
}

/** A screenshot, enlarged. Keep it mounted, so that the focus returns to where it came from. */
export function PictureDialog({ picture, language = 'ko', onClose }: PictureDialogProps) {
  const t = createSiteTranslator(language)
  return (
    <SiteDialog
      isOpen={picture !== null}
      className="qv-lux-preview-dialog"
      aria-label={t('실제 서비스 화면 크게 보기')}
      onClose={onClose}
      // Its content fills it, so only a press on the backdrop meets the dialog itself.
      onClick={(event) => event.target === event.currentTarget && onClose()}
    >
      <div>
        <header>
          <h2>{picture?.title ?? t('제품 화면')}</h2>
          <button
            type="button"
            className="qv-icon-button"
            aria-label={t('확대 화면 닫기')}
            onClick={onClose}
          >
            <X />
          </button>
        </header>
        {picture && (
          <Screenshot image={picture.image} alt={picture.alt} language={language} loading="eager" />
        )}
        <p>{t('현재 데모 앱과 동일한 버전에서 촬영한 실제 제품 화면입니다.')}</p>
      </div>
    </SiteDialog>
  )
}
