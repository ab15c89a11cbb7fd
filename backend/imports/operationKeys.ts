import type { DocumentIdentity } from '../../contract/api/documents.ts'
import { tidyPath } from './parameters.ts'

export type Identified = Pick<DocumentIdentity, 'method' | 'endpoint'>

/** Names an operation by what a caller sends. */
export function operationKey({ method, endpoint }: Identified): string {
  return `${method} ${tidyPath(endpoint ?? '')}`
}

/** Callers send the same whatever a placeholder is called. */
export function keyWithoutNames(operation: Identified): string {
  return operationKey(operation).replace(/\{[^{}]*\}/g, '{}')
}
