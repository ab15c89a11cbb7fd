/** The two domains of one provider under which a mailbox has the same name. */
const SHARED_MAIL_DOMAINS = ['naver.com', 'navercorp.com']

export function isSameInvitationEmail(
  a: string | null | undefined,
  b: string | null | undefined,
): boolean {
  const [first, second] = [normalise(a), normalise(b)]
  if (!first || !second) return false
  if (first === second) return true
  const [firstName, firstDomain = ''] = first.split('@')
  const [secondName, secondDomain = ''] = second.split('@')
  return (
    firstName === secondName &&
    SHARED_MAIL_DOMAINS.includes(firstDomain) &&
    SHARED_MAIL_DOMAINS.includes(secondDomain)
  )
}

function normalise(email: string | null | undefined): string {
  return email?.trim().toLowerCase() ?? ''
}
