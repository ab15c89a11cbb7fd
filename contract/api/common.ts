/** A positive integer, unique within its table and never used again. */
export type Id = number

/** An ISO 8601 time in UTC that ends in `Z`. */
export type Time = string

/** The body of every failed call. `message` is a complete Korean sentence for the user. */
export interface ErrorBody {
  readonly message: string
  readonly code: string
}

/** What a deletion would take, as one text. */
export interface DeletionState {
  /** Changes when the deletion would take other things, not when their text does. */
  readonly state: string
}

/** The state that the user confirmed. When it is another one by now, the deletion is refused. */
export interface ExpectedDeletion {
  readonly expectedState?: string | undefined
}

export interface CountResult {
  readonly count: number
}

export interface UpdatedResult {
  readonly updatedCount: number
}
