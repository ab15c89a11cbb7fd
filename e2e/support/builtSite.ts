/** The built pages: no backend stands behind them. */
export async function startBuiltSite() {
  // Late, because most tests do without it.
  const { preview } = await import('vite')
  const server = await preview({ logLevel: 'error' })
  return { url: server.resolvedUrls?.local[0] ?? '', end: () => server.close() }
}
