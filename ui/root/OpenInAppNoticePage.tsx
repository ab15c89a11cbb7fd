import type { InvitationLink } from '../../contract/api/workspaces.ts'
import { BrandLogo } from '../core/brand/BrandLogo.tsx'
import { ButtonLink } from '../core/components/Button.tsx'
import { CardPage } from '../core/components/CardPage.tsx'
import { publicCall } from '../core/http/publicCall.ts'
import { translate } from '../core/language/translate.ts'
import { useAppLanguage } from '../core/language/useAppLanguage.ts'
import { useLoaded } from '../core/state/useLoaded.ts'
import '../core/components/CardPage.css'

interface OpenInAppNoticePageProps {
  /** Whom documents were shared with; without it the page speaks of an invitation. */
  readonly targetEmail: string | null
  readonly invitationToken: string | null
}

/** Sends whoever follows the link of an invitation or share to the desktop application. */
export function OpenInAppNoticePage({ targetEmail, invitationToken }: OpenInAppNoticePageProps) {
  useAppLanguage()
  return (
    <CardPage isAlwaysLight>
      <a href="/" aria-label={translate('Quorvane 홈페이지')}>
        <BrandLogo />
      </a>
      {targetEmail ? (
        <ReceivedShareSteps email={targetEmail} />
      ) : (
        <InvitationSteps token={invitationToken} />
      )}
      <ButtonLink kind="primary" size="lg" block href="/#download" target="_blank" rel="noreferrer">
        {translate('앱 설치 파일 받기')}
      </ButtonLink>
    </CardPage>
  )
}

function ReceivedShareSteps({ email }: { readonly email: string }) {
  useAppLanguage()
  return (
    <>
      <p className="auth-eyebrow">{translate('공유 문서 확인')}</p>
      <h1 className="auth-title">{translate('공유받은 문서는 앱에서 확인하세요.')}</h1>
      <p className="auth-lead">
        {translate('Quorvane 앱에서 ')}
        <strong>{email}</strong>
        {translate(' 계정으로 로그인해 주세요.')}
      </p>
      <ol className="auth-steps">
        <li>{translate('설치된 Quorvane 앱을 실행해 로그인합니다.')}</li>
        <li>
          {translate('왼쪽 메뉴에서 ')}
          <strong>{translate('받은 문서')}</strong>
          {translate('를 선택합니다.')}
        </li>
        <li>{translate('공유 요청을 수락한 뒤 문서를 엽니다.')}</li>
      </ol>
      <p className="auth-note">
        {translate('요청이 보이지 않으면 로그인한 이메일이 위 주소와 같은지 확인해 주세요.')}
      </p>
    </>
  )
}

function InvitationSteps({ token }: { readonly token: string | null }) {
  useAppLanguage()
  const {
    value: invitation,
    isLoaded,
    failure,
  } = useLoaded(token, () => readInvitation(token), null)
  return (
    <>
      <p className="auth-eyebrow">{translate('워크스페이스 초대')}</p>
      <h1 className="auth-title">{translate('워크스페이스 초대는 앱에서 확인하세요.')}</h1>
      <p className="auth-lead" aria-busy={!isLoaded && !failure}>
        {invitation && (
          <>
            {translate('"{0}" 워크스페이스에 초대되었습니다.', { 0: invitation.workspaceName })}
            <br />
          </>
        )}
        {invitation?.invitedEmail
          ? translate(
              'Quorvane 앱에서 {0} 주소로 로그인해 주세요. 계정이 없다면 같은 이메일 주소로 가입하면 됩니다.',
              { 0: invitation.invitedEmail },
            )
          : translate(
              'Quorvane 앱에서 초대받은 이메일 주소로 로그인해 주세요. 계정이 없다면 같은 이메일 주소로 가입하면 됩니다.',
            )}
      </p>
      <ol className="auth-steps">
        <li>{translate('설치된 Quorvane 앱을 실행해 로그인합니다.')}</li>
        <li>
          {translate('오른쪽 위의 ')}
          <strong>{translate('워크스페이스 초대함')}</strong>
          {translate('을 엽니다.')}
        </li>
        <li>{translate('해당 워크스페이스의 초대를 수락합니다.')}</li>
      </ol>
      <p className="auth-note">
        {translate(
          '초대가 보이지 않거나 만료되었다면 초대한 담당자에게 다시 보내기를 요청해 주세요.',
        )}
      </p>
    </>
  )
}

async function readInvitation(token: string | null): Promise<InvitationLink | null> {
  return token === null
    ? null
    : publicCall('GET /api/workspaces/invitations/by-token/:token', { token })
}
