/** Of the server to which the packaged application belongs: its API, its site and its releases are there. */
export const address =
  process.env.APP_BASE_URL?.trim().replace(/\/+$/, '') || 'https://quorvane.example'
