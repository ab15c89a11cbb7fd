import type { DocumentBodyInput } from '../api/documents.ts'
import { mergeRequest, mergeResponse } from './bodies.ts'
import { decideCell, withMark } from './deprecation.ts'
import { mergeGuides } from './guide.ts'
import { type Merged, type Parts, together } from './merged.ts'
import { mergePath } from './path.ts'
import { PARAMETERS } from './rows/kinds.ts'
import { mergeRows } from './rows/mergeRows.ts'
import { memberOf, mergeWhole, type Outcome, ofEach, type Sides } from './sides.ts'
import { mergeSpecifications } from './specification/mergeSpecifications.ts'
import { type WordsOf, wordsWithout } from './words.ts'

/**
 * A three-way merge of what two people made of one document. `theirs` is the earlier work and `mine` the later one,
 * which stands where both changed the same thing; `base` is what both began with.
 */
export function mergeDocument(
  base: DocumentBodyInput,
  mine: DocumentBodyInput,
  theirs: DocumentBodyInput,
  wordsOf = wordsWithout('AROUND'),
): Merged<DocumentBodyInput> {
  const sides = { base, mine, theirs }
  const whole = <Name extends keyof DocumentBodyInput>(name: Name) =>
    mergeWhole(memberOf(sides, name), wordsOf)
  const said = decideCell('description', ofEach(memberOf(sides, 'description'), wordsOf))
  const { description } = withMark(sides[said.from], said.isMarked)
  const named = { title: whole('title'), description: { ...said, value: description } }
  if (mine.documentType !== theirs.documentType) return mergeTypes(sides, named, wordsOf)
  return together(theirs, {
    ...named,
    documentType: whole('documentType'),
    content: mergeContents(sides, wordsOf),
    method: whole('method'),
    ...mergePath(sides, wordsOf),
    queryParameters: mergeRows(memberOf(sides, 'queryParameters'), PARAMETERS, wordsOf),
    ...mergeRequest(sides, wordsOf),
    ...mergeResponse(sides, wordsOf),
  })
}

function mergeContents(documents: Sides<DocumentBodyInput>, wordsOf: WordsOf): Outcome<string> {
  const contents = memberOf(documents, 'content')
  switch (documents.theirs.documentType) {
    case 'TEXT':
      return mergeGuides(contents, wordsOf)
    case 'INTERFACE':
      return mergeSpecifications(contents, wordsOf)
    case 'API':
      return mergeWhole(contents, wordsOf)
  }
}

/** Documents of two types have nothing in common but what names them. */
function mergeTypes(
  documents: Sides<DocumentBodyInput>,
  named: Pick<Parts<DocumentBodyInput>, 'title' | 'description'>,
  wordsOf: WordsOf,
): Merged<DocumentBodyInput> {
  const { value, hasReplaced } = mergeWhole(documents, (document) =>
    wordsOf({ ...document, title: '', description: '' }),
  )
  const { content, replaced } = together<Pick<DocumentBodyInput, keyof typeof named>>(value, named)
  return {
    content: { ...value, ...content },
    replaced: hasReplaced ? [...replaced, 'documentType'] : replaced,
  }
}
