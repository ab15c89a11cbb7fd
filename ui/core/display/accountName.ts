/** "@api.owner"; an e-mail address has its "@" already. */
export function accountName(username: string): string {
  return username.includes('@') ? username : `@${username}`
}
