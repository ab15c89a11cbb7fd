export function listPublishedPosts(_now: Date): readonly { readonly slug: string }[] {
  return []
}
