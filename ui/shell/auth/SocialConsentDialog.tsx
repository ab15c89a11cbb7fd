import { ArrowRight } from 'lucide-react'
import { Button } from '../../core/components/Button.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { socialProviderLabel } from '../../core/session/socialProviders.ts'
import type { SocialConsent } from '../session/useSocialConsent.ts'
import { ConsentChoices } from './ConsentChoices.tsx'
import '../../core/components/CardPage.css'

/** Asks for the consents without which a social sign-up cannot be completed. */
export function SocialConsentDialog({ consent }: { readonly consent: SocialConsent }) {
  useAppLanguage()
  if (!consent.provider) return null
  return (
    <DialogPortal className="app-shell auth-shell-force-light" layer="top">
      <Dialog
        eyebrow="Required Consent"
        title={translate('소셜 계정 필수 동의')}
        description={translate(
          '{0} 계정으로 계속하려면 필요한 항목입니다. 동의하면 다음부터는 바로 이어집니다.',
          { 0: socialProviderLabel(consent.provider) },
        )}
        closeLabel={translate('동의 팝업 닫기')}
        hasBlurredBackdrop
        needsAnswer
        onClose={consent.close}
        footer={
          <>
            <Button size="md" onClick={consent.close}>
              {translate('나중에')}
            </Button>
            <Button size="md" kind="primary" onClick={() => void consent.submit()}>
              {translate('동의하고 계속')}
              <ArrowRight />
            </Button>
          </>
        }
      >
        <h3>{translate('필수 약관 동의')}</h3>
        <p className="auth-note">{translate('서비스 시작에 필요한 최소 항목만 확인합니다.')}</p>
        <ConsentChoices
          consent={consent.consent}
          onChange={(change) => consent.change({ ...consent.consent, ...change })}
        />
        <StatusLine tone="error">{translate(consent.error)}</StatusLine>
      </Dialog>
    </DialogPortal>
  )
}
