import { Lock } from 'lucide-react'
import { useState } from 'react'
import type { PublicShareLinkMeta } from '../../contract/api/links.ts'
import { Badge } from '../../ui/core/components/Badge.tsx'
import { Banner } from '../../ui/core/components/Banner.tsx'
import { Button } from '../../ui/core/components/Button.tsx'
import { Form } from '../../ui/core/components/Form.tsx'
import { TextField } from '../../ui/core/components/TextField.tsx'
import { formatSeoulDateTime } from '../../ui/core/display/dates.ts'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import { ThemeButton } from '../../ui/core/theme/ThemeButton.tsx'
import { PublicShareBrand } from './Brand.tsx'
import type { GateState } from './linkAccess.ts'
import { brandNameOf } from './linkBrand.ts'
import {
  publicLinkErrorMessage,
  publicLinkKindLabel,
  publicLinkProtectionLabel,
} from './linkMessages.ts'
import './Gate.css'
import '../../ui/core/components/CardPage.css'

interface GateProps extends GateState {
  /** Trimmed, and never blank. */
  readonly onSubmit: (password: string) => void
}

/** The page that asks for a link's password. */
export function PublicShareLinkGate(props: GateProps) {
  return (
    <main className="auth-page public-share-gate">
      <ThemeButton className="public-share-theme" hasWord />
      <div className="public-share-gate-columns">
        <Introduction meta={props.meta} />
        <PasswordForm {...props} />
      </div>
    </main>
  )
}

function Introduction({ meta }: { readonly meta: PublicShareLinkMeta }) {
  const t = useTranslator()
  const { label, targetType, documentCount, expiresAt, createdByName } = meta
  return (
    <section className="public-share-intro">
      <PublicShareBrand meta={meta} />
      <p className="public-share-kicker">{publicLinkKindLabel(targetType)}</p>
      <h1>{label}</h1>
      <p>
        {t(
          '비밀번호로 보호된 외부 문서 뷰어입니다. 승인된 사람만 최신 공개 문서를 확인할 수 있도록 구성했습니다.',
        )}
      </p>
      <dl className="public-share-figures">
        <Fact name="Workspace" value={brandNameOf(meta)} />
        <Fact name="Documents" value={t('{0}건', { 0: documentCount })} />
        <Fact name="Access" value={expiresAt ? formatSeoulDateTime(expiresAt) : t('만료 없음')} />
      </dl>
      <div className="public-share-secure">
        <h2>Secure Access</h2>
        <p>{t('생성자: ') + createdByName}</p>
        <p>{t('보호 방식: ') + publicLinkProtectionLabel(meta)}</p>
        <p>
          {t(
            '이 링크는 외부 협업자에게 현재 최신 공개 버전을 읽기 전용으로 노출하며, 이후 새 배포가 나오면 자동으로 최신 버전이 반영됩니다.',
          )}
        </p>
      </div>
    </section>
  )
}

function PasswordForm({ meta, isSubmitting, failure, onSubmit }: GateProps) {
  const t = useTranslator()
  const [password, setPassword] = useState('')
  const [wasBlank, setWasBlank] = useState(false)
  const refusal = failure
    ? publicLinkErrorMessage(failure, t('공개 링크 접근 권한을 확인하지 못했습니다.'))
    : null
  const error = wasBlank ? t('비밀번호를 입력해 주세요.') : refusal

  const submit = () => {
    const trimmed = password.trim()
    setWasBlank(trimmed === '')
    if (trimmed) onSubmit(trimmed)
  }

  return (
    <Form className="auth-card" onSubmit={submit}>
      <Badge tone="accent">
        <Lock />
        {t('보호된 링크')}
      </Badge>
      <h2 className="auth-title">{t('비밀번호를 입력하면 문서가 열립니다')}</h2>
      <p className="auth-lead">
        {t(
          '외부 배포용으로 승인된 문서만 보여주며, 비밀번호 확인 후 최신 공개 버전을 바로 탐색할 수 있습니다.',
        )}
      </p>
      <dl className="auth-facts">
        <Fact name={t('워크스페이스::one')} value={brandNameOf(meta)} />
        <Fact
          name={t('공개 범위')}
          value={t('{0} / 문서 {1}건', {
            0: publicLinkKindLabel(meta.targetType),
            1: meta.documentCount,
          })}
        />
      </dl>
      <TextField
        type="password"
        size="lg"
        className="public-share-password"
        autoComplete="current-password"
        autoFocus
        label={t('비밀번호')}
        placeholder={t('공개 링크 비밀번호')}
        hint={t('비밀번호 입력 후 이 창은 공개 문서 전용 뷰어로 전환됩니다.')}
        isInvalid={error !== null}
        value={password}
        onChange={setPassword}
      />
      {error && (
        <Banner tone="danger" className="public-share-password">
          {error}
        </Banner>
      )}
      <Button
        type="submit"
        kind="primary"
        size="lg"
        block
        busy={isSubmitting}
        busyText={t('확인 중...')}
      >
        {t('문서 열기')}
      </Button>
    </Form>
  )
}

function Fact({ name, value }: { readonly name: string; readonly value: string }) {
  return (
    <div>
      <dt>{name}</dt>
      <dd>{value}</dd>
    </div>
  )
}
