const NAVER_DOMAINS = ['naver.com', 'navercorp.com']

/**
 * Whether an invitation's link, which only its receiver has, fits the account: Naver gives one person the
 * same name on both of its domains.
 */
export function isSameMailbox(invited: string, username: string): boolean {
  if (invited === username) return true
  const [name, domain = ''] = invited.split('@')
  const [otherName, otherDomain = ''] = username.split('@')
  return name === otherName && [domain, otherDomain].every((one) => NAVER_DOMAINS.includes(one))
}
