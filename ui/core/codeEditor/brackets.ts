import { bracketMatching, type MatchResult, syntaxTreeAvailable } from '@codemirror/language'
import type { EditorState } from '@codemirror/state'
import { Decoration } from '@codemirror/view'

/** Marks the bracket beside the caret with its partner, or as one that has none. */
export const bracketPairs = bracketMatching({ renderMatch: marksOf })

const PAIR = Decoration.mark({ class: 'cm-matchingBracket' })
const ALONE = Decoration.mark({ class: 'cm-nonmatchingBracket' })

function marksOf({ matched, start, end }: MatchResult, state: EditorState) {
  // Only who has read all of the text as code can tell: until then, brackets in its words count, too.
  if (!matched && !syntaxTreeAvailable(state)) return []
  const mark = matched ? PAIR : ALONE
  return [start, end].flatMap((place) => (place ? mark.range(place.from, place.to) : []))
}
