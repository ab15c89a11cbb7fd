/** The "forbidden request-headers" of the Fetch standard, and one that browsers set themselves, too. */
const BLOCKED_HEADERS = new Set(
  `accept-charset accept-encoding access-control-request-headers access-control-request-method
  connection content-length cookie cookie2 date dnt expect host keep-alive origin referer set-cookie
  te trailer transfer-encoding upgrade user-agent via`.split(/\s+/),
)

/** Browsers leave these out of what a page sends, without an error. */
export function isHeaderBlocked(name: string): boolean {
  return BLOCKED_HEADERS.has(name.toLowerCase()) || /^(?:proxy|sec)-/i.test(name)
}
