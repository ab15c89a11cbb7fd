/** What a successful answer says: nothing for 204, and for an empty 202. */
export function parseAnswer({ status }: Response, text: string) {
  const saysNothing = status === 204 || (status === 202 && !text.trim())
  return saysNothing ? undefined : JSON.parse(text)
}
