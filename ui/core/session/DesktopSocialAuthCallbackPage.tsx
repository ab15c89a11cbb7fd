import { useEffect, useRef, useState } from 'react'
import { BrandLogo } from '../brand/BrandLogo.tsx'
import { Button, ButtonLink } from '../components/Button.tsx'
import { CardPage } from '../components/CardPage.tsx'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import {
  deliverSignIn,
  type HandoffProgress,
  handSignInOver,
  readHandoff,
} from './desktopCallback.ts'
import {
  buildDesktopAuthProtocolUrl,
  confirmationCodeOf,
  readDesktopAuthRequestIdParam,
} from './desktopHandoff.ts'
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
  const code = confirmationCodeOf(readDesktopAuthRequestIdParam(window.location))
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
          href={buildDesktopAuthProtocolUrl(progress.token, window.location)}
        >
          {translate('Quorvane 앱 열기')}
        </ButtonLink>
      )}
      {progress.step === 'opening' && code && (
        <DeliveryByCode
          code={code}
          onConfirm={() => deliverSignIn(window.location, progress.token, setProgress)}
        />
      )}
    </CardPage>
  )
}

/** For a computer on which the application's own address opens nothing. */
function DeliveryByCode({
  code,
  onConfirm,
}: {
  readonly code: string
  readonly onConfirm: () => Promise<unknown>
}) {
  useAppLanguage()
  const [isDelivering, setIsDelivering] = useState(false)
  const deliver = async () => {
    setIsDelivering(true)
    await onConfirm()
    setIsDelivering(false)
  }
  return (
    <>
      <p className="auth-lead">
        {translate(
          '앱이 열리지 않나요? Quorvane 앱에 같은 코드({0})가 보일 때만 아래 버튼을 눌러 주세요. 다른 사람이 보낸 링크로 왔다면 이 창을 닫아 주세요.',
          { 0: code },
        )}
      </p>
      <Button size="lg" block busy={isDelivering} onClick={() => void deliver()}>
        {translate('코드가 같습니다. 앱에 로그인')}
      </Button>
    </>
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
