import { readCurrentUser } from '../session/currentUser.ts'

/** For a narrow place: colleagues of the user's own domain stand without it. It is still heard and found. */
export function ColleagueName({ username }: { readonly username: string }) {
  const domain = readCurrentUser()?.username.match(/@.+/)?.[0]
  if (!domain || !username.endsWith(domain)) return username
  return (
    <>
      {username.slice(0, -domain.length)}
      <span className="ui-visually-hidden">{domain}</span>
    </>
  )
}
