export function searchTerms(text: string): readonly string[] {
  return text.toLowerCase().split(/\s+/).filter(Boolean)
}

export function hasSearchTerms(text: string): boolean {
  return searchTerms(text).length > 0
}

/** Whether every term occurs somewhere in the values; a search without terms matches everything. */
export function matchesSearchTerms(search: string, ...values: readonly unknown[]): boolean {
  const terms = searchTerms(search)
  if (terms.length === 0) return true
  const text = values
    .filter((value) => typeof value === 'string' && value.trim())
    .join(' ')
    .toLowerCase()
  return terms.every((term) => text.includes(term))
}
