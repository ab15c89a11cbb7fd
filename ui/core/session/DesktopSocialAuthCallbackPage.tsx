import { useEffect, useRef, useState } from 'react'
import { BrandLogo } from '../brand/BrandLogo.tsx'
import { ButtonLink } from '../components/Button.tsx'
import { CardPage } from '../components/CardPage.tsx'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { type HandoffProgress, handSignInOver, readHandoff } from './desktopCallback.ts'
import { buildDesktopAuthProtocolUrl } from './desktopHandoff.ts'
import { readSocialConsentRequiredParam } from './socialProviders.ts'
import '../components/CardPage.css'

/** Where a social sign-in of the desktop application ends, in the user's browser. */
export function DesktopSocialAuthCallbackPage() {
  useAppLanguage()
  const [progress, setProgress] = useState(() => readHandoff(window.location))
  const isStarted = useRef(false)

  useEffect(() => {
    // The token works once, and React may run an effect twice.
    if (isStarted.current) return
    isStarted.current = true
    void handSignInOver(window.location, setProgress)
  }, [])

  const { title, text } = describe(progress)
  return (
    <CardPage isAlwaysLight>
      <BrandLogo subtitle={translate('데스크톱 로그인 연결')} />
      <h1 className="auth-title">{title}</h1>
      <p className="auth-lead" role="status">
        {progress.failure ?? text}
      </p>
      {'token' in progress && (
        <ButtonLink
          kind="primary"
          size="lg"
          block
          href={buildDesktopAuthProtocolUrl(progress.token)}
        >
          {translate('Quorvane 앱 열기')}
        </ButtonLink>
      )}
    </CardPage>
  )
}

function describe({ step }: HandoffProgress): { readonly title: string; readonly text: string } {
  switch (step) {
    case 'checking':
      return {
        title: translate('Supabase Google 로그인 정보를 확인하고 있습니다.'),
        text: translate('잠시만 기다려 주세요.'),
      }
    case 'delivered':
      return {
        title: translate('Quorvane 앱으로 로그인 정보를 전달했습니다.'),
        text: translate('앱 로그인이 완료되었습니다. 이 창은 자동으로 닫힙니다.'),
      }
    case 'opening':
      return {
        title: translate('Quorvane 앱으로 로그인 정보를 전달하고 있습니다.'),
        text: translate('브라우저에서 앱 열기 확인이 표시되면 Quorvane을 선택해 주세요.'),
      }
    case 'missing':
      return {
        title: translate('데스크톱 로그인 연결을 완료하지 못했습니다.'),
        text: readSocialConsentRequiredParam(window.location)
          ? translate('소셜 가입 동의가 필요합니다. Quorvane 앱에서 다시 로그인을 시작해 주세요.')
          : translate(
              '로그인 인증 정보가 만료되었거나 누락되었습니다. Quorvane 앱에서 다시 시도해 주세요.',
            ),
      }
  }
}
