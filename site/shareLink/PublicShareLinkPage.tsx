import { useEffect, useState } from 'react'
import { getPublicShareLinkMeta, listPublicShareDocuments } from '../../ui/core/api/publicLinks.ts'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import { useLoaded } from '../../ui/core/state/useLoaded.ts'
import { setPageHead } from '../head/setPageHead.ts'
import { PublicShareLinkGate } from './Gate.tsx'
import { LinkFailure, LinkLoading } from './LinkNotices.tsx'
import { linkAccess, type PasswordAttempt } from './linkAccess.ts'
import { linkHead } from './linkBrand.ts'
import { publicLinkErrorMessage } from './linkMessages.ts'

const NO_ATTEMPT: PasswordAttempt = { password: null, count: 0 }

const loadBrowser = () => import('./LinkBrowser.tsx')

/** What a stranger sees behind a link. The password stays in this component's memory alone. */
export function PublicShareLinkPage({ token }: { readonly token: string }) {
  const t = useTranslator()
  const [attempt, setAttempt] = useState(NO_ATTEMPT)
  const { password } = attempt
  const meta = useLoaded(token, () => getPublicShareLinkMeta(token), null)
  const mayList = meta.value !== null && (!meta.value.passwordProtected || password !== null)
  const list = useLoaded(
    mayList ? `${token} ${attempt.count}` : null,
    () => listPublicShareDocuments(token, password),
    null,
  )
  // Its script travels beside the list, and never for a gate or a dead link.
  const browser = useLoaded(mayList ? `${attempt.count}` : null, loadBrowser, null)

  // biome-ignore lint/correctness/useExhaustiveDependencies: the description follows the language
  useEffect(() => {
    if (meta.value) setPageHead(linkHead(meta.value))
  }, [meta.value, t])

  const access = linkAccess(meta, list, attempt)
  switch (access.kind) {
    case 'reading':
      return <LinkLoading />
    case 'failed':
      return (
        <LinkFailure
          message={publicLinkErrorMessage(
            access.failure,
            t('공개 링크 정보를 불러오지 못했습니다.'),
          )}
        />
      )
    case 'gate':
      return (
        <PublicShareLinkGate
          {...access}
          onSubmit={(typed) => setAttempt({ password: typed, count: attempt.count + 1 })}
        />
      )
    case 'open':
      if (browser.value) {
        return (
          <browser.value.LinkBrowser link={{ token, password }} meta={access.meta} list={list} />
        )
      }
      return browser.failure ? (
        <LinkFailure
          message={t('네트워크 요청을 완료하지 못했습니다. 서버 연결을 확인해 주세요.')}
        />
      ) : (
        <LinkLoading />
      )
  }
}
