export type ClassNamePart = string | false | null | undefined

export function joinClassNames(...parts: readonly ClassNamePart[]): string {
  return parts.filter(Boolean).join(' ')
}
