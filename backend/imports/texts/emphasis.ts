import { Hooks } from 'marked'

/** Leaves stars and underscores alone where they only look like emphasis. */
export class Emphasis extends Hooks {
  /** Gives the text in which the parser looks for the ends of an emphasis. */
  override emStrongMask(text: string): string {
    if (!/[*_~]/.test(text)) return text
    if ((text.match(EDGE)?.length ?? 0) > MOST_EDGES) return text.replace(/[*_~]/g, '+')
    return (
      text
        // "15000*2048*2" is a product.
        .replace(/(?<=[a-z\d])\*(?=[a-z\d])|(?<=\d)\*\*(?=\d)/gi, (stars) =>
          '+'.repeat(stars.length),
        )
        // "*" and "*/json" stand for anything.
        .replace(/(?<=\/)\*|(?<=["'(])\*(?=["'/)])/g, '+')
        // '__name__' is one.
        .replace(/_+(?=["'])/g, (marks) => '+'.repeat(marks.length))
        // Korean goes on without a blank, which else needs a letter before the stars.
        .replace(/[)\]}"'”’」』>.%!?](?=\*+[\u1100-\uD7FF])/g, 'a')
        // So do others behind "**Note:**".
        .replace(/[:.](?=\*\*[a-z])/gi, 'a')
    )
  }
}

/** Where an emphasis may begin or end. Each beginning is compared with all ends behind it. */
const EDGE = /[*~]|(?<![a-z\d])_|_(?![a-z\d])/gi
const MOST_EDGES = 500
