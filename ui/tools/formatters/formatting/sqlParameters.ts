/** `:name`, `:1`, `$name`, and those of MyBatis and Spring: `#{name}`, `${name}`, `:#{name}`. */
export const SQL_PARAMETER = String.raw`[:$][\p{L}_][\p{L}\p{N}_]*|:\d+|:?[#$]\{[^{}]*\}`

/**
 * The library looks for comments first, and in MySQL each `#` begins one. So it gets another sign
 * in place of that of a parameter.
 */
const HIDDEN_HASH = '\ue000'

/** For the library, to which every dialect is without them. */
export const PARAMETER_TYPES = {
  custom: [{ regex: SQL_PARAMETER.replace('#', HIDDEN_HASH) }],
}

export function hideHashes(text: string): string {
  return text.replaceAll('#{', `${HIDDEN_HASH}{`)
}

export function showHashes(text: string): string {
  return text.replaceAll(HIDDEN_HASH, '#')
}
