/** One leading slash and no double ones; a trailing slash stays. */
export function normalizeEndpointPath(path: string): string {
  return `/${path}`.replace(/\/{2,}/g, '/')
}
