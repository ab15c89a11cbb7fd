/** What may run in a page, and whom it may call. */
const PAGE_POLICY = {
  'default-src': "'self'",
  'script-src': "'self'",
  'style-src': "'self' 'unsafe-inline'",
  'img-src': "'self' data: blob: https:",
  'font-src': "'self' data:",
  'connect-src': "'self' https: wss: http://localhost:* http://127.0.0.1:*",
  'worker-src': "'self' blob:",
  'frame-src': 'https:',
  'object-src': "'none'",
  'base-uri': "'self'",
  'form-action': "'self' https:",
}

/** The content security policy of pages, with what differs where they are served. */
export function pagePolicy(own: Readonly<Record<string, string>> = {}): string {
  return Object.entries({ ...PAGE_POLICY, ...own })
    .map((directive) => directive.join(' '))
    .join('; ')
}
