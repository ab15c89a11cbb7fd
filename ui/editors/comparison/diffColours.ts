import type { DiffKind } from './alignment.ts'
import './diffColours.css'

/** For a whole row, line or block that a comparison adds or takes away. */
export function diffClassName(kind: DiffKind): string | undefined {
  switch (kind) {
    case 'added':
      return 'review-diff-added'
    case 'removed':
      return 'review-diff-removed'
    case 'unchanged':
      return undefined
  }
}
