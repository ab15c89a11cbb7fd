/** The label without what the file systems of any platform refuse. */
export function fileNameSlug(label: string): string {
  const slug = label
    .trim()
    .replace(/[\\/:*?"<>|]+/g, ' ')
    .replace(/\s+/g, '-')
    .replace(/-+/g, '-')
    .replace(/^-|-$/g, '')
  return slug || 'export'
}
