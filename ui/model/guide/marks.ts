import { blocksIn, isBlock } from './elements.ts'
import { styleValue } from './guideAttributes.ts'
import { writtenAttribute } from './parseGuideHtml.ts'

/** What stands around a text: the name and the attributes of a start tag. */
export interface Mark {
  readonly name: string
  readonly attributes: string
}

export const NO_MARKS: readonly Mark[] = []

/** Those that an element gives its text: its style decides, and without one its name. */
export function textMarksOf(element: Element, around: readonly Mark[]): readonly Mark[] {
  const { localName } = element
  const ownKind = TEXT_MARKS.find(({ names }) => names.includes(localName))
  if (writtenAttribute(element, 'style') === null) return ownKind ? [ownKind.mark] : NO_MARKS
  const names = [localName, ...around.map(({ name }) => name)]
  return TEXT_MARKS.filter(
    (kind) =>
      isGivenBy(element, kind) &&
      (kind === ownKind || !names.some((name) => kind.looksLike.includes(name))),
  ).map(({ mark }) => mark)
}

/** Those from around an element that its text still has. */
export function marksLeftIn(element: Element, around: readonly Mark[]): readonly Mark[] {
  if (around.length === 0) return around
  const takenBack = TEXT_MARKS.filter((kind) => isGivenBy(element, kind) === false)
  return around.filter(({ name }) => !takenBack.some(({ mark }) => mark.name === name))
}

/** Of two marks with the same name the inner one counts. */
export function withInnerMarks(marks: readonly Mark[], inner: readonly Mark[]): readonly Mark[] {
  if (marks.length === 0 || inner.length === 0) return marks.length === 0 ? inner : marks
  return [...marks.filter(({ name }) => !inner.some((mark) => mark.name === name)), ...inner]
}

/** Where the marks of a text can't stand around an element as a whole, because of what it holds. */
export class MarkObstacles {
  private readonly root: Element
  private blockHolders: ReadonlySet<Element> | undefined
  private plainTextHolders: ReadonlySet<Element> | undefined

  constructor(root: Element) {
    this.root = root
  }

  /** Of an inline element. */
  holdsBlock(element: Element): boolean {
    if (!element.firstElementChild) return false
    this.blockHolders ??= holdersOf(blocksIn(this.root))
    return this.blockHolders.has(element)
  }

  /** Text that takes a mark back, such as one of normal weight. */
  holdsPlainText(element: Element): boolean {
    if (!element.firstElementChild) return false
    this.plainTextHolders ??= holdersOf(
      Array.from(this.root.querySelectorAll('[style]')).filter((styled) =>
        TEXT_MARKS.some((kind) => isGivenBy(styled, kind) === false),
      ),
    )
    return this.plainTextHolders.has(element)
  }
}

/** A long address around thousands of texts must not fill the memory. */
const MOST_REPEATED_LETTERS = 100_000

/** Writes marks around texts, the same around several of them where it must. */
export class MarkWriter {
  private readonly written = new Set<Mark>()
  private lettersLeft = MOST_REPEATED_LETTERS

  write(marks: readonly Mark[], text: string): string {
    return marks.reduceRight((inner, mark) => {
      const { name, attributes } = mark
      const cost = this.written.has(mark) ? attributes.length : 0
      if (cost > this.lettersLeft) return inner
      this.lettersLeft -= cost
      this.written.add(mark)
      return `<${name}${attributes}>${inner}</${name}>`
    }, text)
  }
}

interface TextMark {
  readonly mark: Mark
  readonly names: readonly string[]
  /** In these marks a style adds nothing. */
  readonly looksLike: readonly string[]
  readonly property: string
  readonly given: RegExp
  readonly takenBack: RegExp
}

const TEXT_MARKS: readonly TextMark[] = [
  {
    mark: { name: 'strong', attributes: '' },
    names: ['strong', 'b'],
    looksLike: ['strong'],
    property: 'font-weight',
    given: /^(?:bold|bolder|[6-9]\d\d)$/i,
    takenBack: /^(?:normal|lighter|[1-5]\d\d)$/i,
  },
  {
    mark: { name: 'em', attributes: '' },
    names: ['em', 'i'],
    looksLike: ['em'],
    property: 'font-style',
    given: /^(?:italic|oblique)/i,
    takenBack: /^normal$/i,
  },
  {
    mark: { name: 'u', attributes: '' },
    names: ['u'],
    looksLike: ['u', 'a'],
    property: 'text-decoration',
    given: /underline/i,
    // The line goes on under whatever stands in the element.
    takenBack: /^$/,
  },
]

/** Null where the element says nothing about it. */
function isGivenBy(element: Element, { names, property, given, takenBack }: TextMark) {
  const value = styleValue(element, property)
  if (value && given.test(value)) return true
  if (value && takenBack.test(value)) return false
  return names.includes(element.localName) ? true : null
}

/** The inline elements around the given ones, and the block around those. */
function holdersOf(elements: Iterable<Element>): ReadonlySet<Element> {
  const holders = new Set<Element>()
  for (const { parentElement } of elements) {
    for (let outer = parentElement; outer && !holders.has(outer); outer = outer.parentElement) {
      holders.add(outer)
      if (isBlock(outer)) break
    }
  }
  return holders
}
