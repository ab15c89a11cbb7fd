/** The link with its outer blanks removed, or nothing when it could run a script. */
export function safeLinkUrl(url: string | null): string {
  const trimmed = url?.trim() ?? ''
  return /^(?:https?:\/\/|mailto:|tel:)/i.test(trimmed) ? trimmed : ''
}
