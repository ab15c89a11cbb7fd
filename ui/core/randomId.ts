/** No two are alike, also on pages without HTTPS, which have no `randomUUID`. */
export function randomId(): string {
  return (
    crypto.randomUUID?.() ??
    Array.from(crypto.getRandomValues(new Uint32Array(4)), (part) => part.toString(36)).join('-')
  )
}
