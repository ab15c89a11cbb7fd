import { translate } from '../language/translate.ts'

export type SocialProvider = 'google' | 'naver'

const CONSENT_PARAMETER = 'socialConsentRequired'

const PROVIDER_OF_MAIL_DOMAIN: Readonly<Record<string, SocialProvider>> = {
  'gmail.com': 'google',
  'googlemail.com': 'google',
  'naver.com': 'naver',
  'navercorp.com': 'naver',
}

/** Only for addresses at the provider's own domains; one that hosts a company's mail is not seen. */
export function socialProviderForEmail(email: string | null | undefined): SocialProvider | null {
  const domain = email?.trim().toLowerCase().split('@')[1] ?? ''
  return Object.hasOwn(PROVIDER_OF_MAIL_DOMAIN, domain)
    ? (PROVIDER_OF_MAIL_DOMAIN[domain] ?? null)
    : null
}

export function socialProviderLabel(provider: string | null | undefined): string {
  if (provider === 'google') return 'Google'
  return provider === 'naver' ? translate('네이버') : translate('소셜')
}

/** The provider whose new account still waits for the user's consent, from the return address. */
export function readSocialConsentRequiredParam({
  search,
}: Pick<Location, 'search'>): SocialProvider | null {
  const provider = new URLSearchParams(search).get(CONSENT_PARAMETER)
  return provider === 'google' || provider === 'naver' ? provider : null
}

/** The route stays the same, so nobody is told of the change. */
export function clearSocialConsentRequiredParam(): void {
  const url = new URL(window.location.href)
  url.searchParams.delete(CONSENT_PARAMETER)
  window.history.replaceState({}, '', url.pathname + url.search + url.hash)
}
