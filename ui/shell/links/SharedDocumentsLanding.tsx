import { BrandLogo } from '../../core/brand/BrandLogo.tsx'
import { Button } from '../../core/components/Button.tsx'
import { CardPage } from '../../core/components/CardPage.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { Shell } from '../useShell.ts'
import '../../core/components/CardPage.css'

/** Where the mail about shared documents leads. */
export function SharedDocumentsLanding({ shell }: { readonly shell: Shell }) {
  useAppLanguage()
  const { address, signInWithGoogle, signInWithEmail } = shell.receivedShareLink
  const notice =
    shell.session.notice ||
    translate('{0} 계정으로 로그인하거나 Google로 시작해 주세요.', { 0: address })
  return (
    <CardPage isDesktopMacWindow={shell.isDesktopMacWindow} isAlwaysLight>
      <BrandLogo subtitle={translate('공유 문서 확인')} />
      <p className="auth-eyebrow">Shared Docs</p>
      <h1 className="auth-title">{translate('공유받은 문서함으로 바로 이동합니다.')}</h1>
      <p className="auth-lead">
        {translate('{0} 계정으로 로그인하면 받은 문서함으로 바로 이어집니다.', { 0: address })}
        <br />
        {translate('문서나 카테고리 공유 요청은 로그인 후 받은 문서 화면에서 확인할 수 있습니다.')}
      </p>
      <StatusLine>{translate(notice)}</StatusLine>
      <StatusLine tone="error">{translate(shell.session.error)}</StatusLine>
      <div className="auth-actions">
        <Button kind="primary" size="lg" block onClick={() => void signInWithGoogle()}>
          {translate('Google로 시작하고 공유 문서 확인하기')}
        </Button>
        <Button size="lg" block onClick={signInWithEmail}>
          {translate('이메일로 로그인/가입하기')}
        </Button>
      </div>
    </CardPage>
  )
}
