import { errorText } from '../core/errorText.ts'
import type { Loaded } from '../core/state/useLoaded.ts'

/** Why the last load failed; empty when it did not, and while the next one runs. */
export function failureOf(
  { failure, isLoading }: Pick<Loaded<unknown>, 'failure' | 'isLoading'>,
  otherwise: string,
): string {
  return failure === null || isLoading ? '' : errorText(failure, otherwise)
}
