export interface JsonValidation {
  readonly isEmpty: boolean
  readonly isValid: boolean
  /** Numbers that a double can't hold are `ExactNumber`s. */
  readonly parsed: unknown
  /** Indented by two spaces; empty when invalid. */
  readonly pretty: string
  readonly errorMessage: string
  /** 1-based place of the error, where it is known. */
  readonly line: number | null
  readonly column: number | null
  readonly inputKind: 'json' | 'json-like' | null
}
