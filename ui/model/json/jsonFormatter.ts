/** The text stops being JSON at this character. */
export class JsonPlaceError extends Error {
  readonly offset: number

  constructor(offset: number) {
    super(`Not JSON from character ${offset}`)
    this.offset = offset
  }
}

const TAB = 9
const LINE_FEED = 10
const CARRIAGE_RETURN = 13
const BLANK = 32
const QUOTE = 34
const COMMA = 44
const MINUS = 45
const POINT = 46
const ZERO = 48
const NINE = 57
const COLON = 58
const CAPITAL_E = 69
const LIST_START = 91
const BACKSLASH = 92
const LIST_END = 93
const LETTER_E = 101
const LETTER_F = 102
const LETTER_N = 110
const LETTER_T = 116
const OBJECT_START = 123
const OBJECT_END = 125

const SHORT_ESCAPES = new Set(Array.from('"\\/bfnrt', (character) => character.charCodeAt(0)))
const LONG_ESCAPE = /\\u[\da-fA-F]{4}/y
const NUMBER = /-?(?:0|[1-9]\d*)(?:\.\d+)?(?:[eE][+-]?\d+)?(?![\d.eE])/y

/** Millions of small pieces, kept until the end, would cost more than the reading. */
const MOST_PIECES = 4096

/** As much of a mistaken escape, word or number as is right. */
const TOKEN_START =
  /\\(?:u[\da-fA-F]*)?|t(?:ru?)?|f(?:a(?:ls?)?)?|n(?:ul?)?|-?(?:(?:0|[1-9]\d*)(?:\.\d*)?(?:[eE][+-]?\d*)?)?/y

/**
 * Checks a JSON text and changes only the blanks between its parts. It goes over the text once and
 * copies it in long pieces, which is faster than writing the value anew.
 */
export class JsonFormatter {
  private readonly text: string
  private readonly isCompact: boolean
  private at = 0
  /** The text before this place is in the output. */
  private copied = 0
  private output = ''
  /** Written, but not yet in the output. */
  private pieces: string[] = []
  private readonly lineStarts: string[] = []

  constructor(text: string, looks: 'indented' | 'compact') {
    this.text = text
    this.isCompact = looks === 'compact'
  }

  format(): string {
    this.separate('')
    this.readValue(0)
    this.separate('')
    if (this.at < this.text.length) this.fail()
    this.write('')
    return this.output + this.pieces.join('')
  }

  private readValue(depth: number): void {
    switch (this.text.charCodeAt(this.at)) {
      case QUOTE:
        this.readText()
        break
      case OBJECT_START:
        this.readObject(depth)
        break
      case LIST_START:
        this.readList(depth)
        break
      case LETTER_T:
        this.readWord('true')
        break
      case LETTER_F:
        this.readWord('false')
        break
      case LETTER_N:
        this.readWord('null')
        break
      default:
        if (!this.skipPlainNumber()) this.readOtherNumber()
    }
  }

  private readObject(depth: number): void {
    this.at += 1
    if (this.skipNext(OBJECT_END)) return
    do {
      this.separate(this.lineStart(depth + 1))
      this.readText()
      if (!this.skipNext(COLON)) this.fail()
      this.separate(this.isCompact ? '' : ' ')
      this.readValue(depth + 1)
    } while (this.skipNext(COMMA))
    this.separate(this.lineStart(depth))
    if (!this.skipNext(OBJECT_END)) this.fail()
  }

  private readList(depth: number): void {
    this.at += 1
    if (this.skipNext(LIST_END)) return
    do {
      this.separate(this.lineStart(depth + 1))
      this.readValue(depth + 1)
    } while (this.skipNext(COMMA))
    this.separate(this.lineStart(depth))
    if (!this.skipNext(LIST_END)) this.fail()
  }

  private readText(): void {
    const { text, at: start } = this
    if (text.charCodeAt(start) !== QUOTE) this.fail()
    let at = start + 1
    for (let code = text.charCodeAt(at); code !== QUOTE; code = text.charCodeAt(at)) {
      if (code === BACKSLASH) {
        at = this.endOfEscape(at)
      } else if (code >= BLANK) {
        at += 1
      } else {
        this.fail(at)
      }
    }
    this.at = at + 1
  }

  private endOfEscape(start: number): number {
    if (SHORT_ESCAPES.has(this.text.charCodeAt(start + 1))) return start + 2
    LONG_ESCAPE.lastIndex = start
    if (!LONG_ESCAPE.test(this.text)) this.failInToken(start)
    return LONG_ESCAPE.lastIndex
  }

  private readWord(word: string): void {
    if (!this.text.startsWith(word, this.at)) this.failInToken(this.at)
    this.at += word.length
  }

  /** Without an exponent, as nearly all are: going over the digits takes far less than a pattern. */
  private skipPlainNumber(): boolean {
    const { text, at } = this
    const start = text.charCodeAt(at) === MINUS ? at + 1 : at
    const point = this.endOfDigits(start)
    if (point === start || (text.charCodeAt(start) === ZERO && point > start + 1)) return false
    const hasPoint = text.charCodeAt(point) === POINT
    const end = hasPoint ? this.endOfDigits(point + 1) : point
    const next = text.charCodeAt(end)
    if (end === point + 1 || next === LETTER_E || next === CAPITAL_E) return false
    this.at = end
    return true
  }

  private endOfDigits(start: number): number {
    const { text } = this
    let at = start
    for (let code = text.charCodeAt(at); code >= ZERO && code <= NINE; code = text.charCodeAt(at)) {
      at += 1
    }
    return at
  }

  private readOtherNumber(): void {
    const start = this.at
    NUMBER.lastIndex = start
    if (!NUMBER.test(this.text)) this.failInToken(start)
    this.at = NUMBER.lastIndex
  }

  /** Puts the separator in place of the blanks here. */
  private separate(separator: string): void {
    const { text, at } = this
    const end = this.endOfBlanks()
    this.at = end
    const isThere = end - at === separator.length && text.startsWith(separator, at)
    if (!isThere) this.write(separator, at)
  }

  /** Goes past the blanks and the character, if that comes next. */
  private skipNext(code: number): boolean {
    const { at } = this
    const end = this.endOfBlanks()
    if (this.text.charCodeAt(end) !== code) return false
    this.at = end
    if (end > at) this.write('', at)
    this.at = end + 1
    return true
  }

  private endOfBlanks(): number {
    const { text } = this
    let { at } = this
    while (text.charCodeAt(at) <= BLANK && isBlank(text.charCodeAt(at))) at += 1
    return at
  }

  /** Copies the text up to `end` and writes something in place of the rest up to here. */
  private write(written: string, end = this.at): void {
    this.pieces.push(this.text.slice(this.copied, end) + written)
    this.copied = this.at
    if (this.pieces.length < MOST_PIECES) return
    this.output += this.pieces.join('')
    this.pieces = []
  }

  private lineStart(depth: number): string {
    if (this.isCompact) return ''
    this.lineStarts[depth] ??= `\n${'  '.repeat(depth)}`
    return this.lineStarts[depth]
  }

  /** An escape, a word or a number begins here and goes wrong later. */
  private failInToken(start: number): never {
    TOKEN_START.lastIndex = start
    TOKEN_START.test(this.text)
    this.fail(TOKEN_START.lastIndex)
  }

  private fail(offset = this.endOfBlanks()): never {
    throw new JsonPlaceError(offset)
  }
}

function isBlank(code: number): boolean {
  return code === BLANK || code === LINE_FEED || code === CARRIAGE_RETURN || code === TAB
}
