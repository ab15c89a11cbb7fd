import { ExactNumber, readJsonNumber } from './exactNumber.ts'

/** The text stops being JSON at this character. */
export class JsonPlaceError extends Error {
  readonly offset: number

  constructor(offset: number) {
    super(`Not JSON from character ${offset}`)
    this.offset = offset
  }
}

export interface TextRange {
  readonly start: number
  readonly end: number
}

const TAB = 9
const LINE_FEED = 10
const CARRIAGE_RETURN = 13
const BLANK = 32
const QUOTE = 34
const COMMA = 44
const ZERO = 48
const NINE = 57
const COLON = 58
const LIST_START = 91
const BACKSLASH = 92
const LIST_END = 93
const LETTER_F = 102
const LETTER_N = 110
const LETTER_T = 116
const OBJECT_START = 123
const OBJECT_END = 125

const WORD = /true|false|null/y
const ESCAPE = /\\(?:["\\/bfnrt]|u[\da-fA-F]{4})/y
const NUMBER = /-?(?:0|[1-9]\d*)(?:\.\d+)?(?:[eE][+-]?\d+)?(?![\d.eE])/y
/** Numbers of at most 15 digits that are written as they stand. */
const PLAIN_NUMBER =
  /(?:0|-?(?:[1-9]\d{0,14}|(?:0|[1-9]\d{0,7})\.(?!0{6})\d{0,6}[1-9]))(?![\d.eE])/y

/** As much of a mistaken escape, word or number as is right. */
const TOKEN_START =
  /\\(?:u[\da-fA-F]*)?|t(?:ru?)?|f(?:a(?:ls?)?)?|n(?:ul?)?|-?(?:(?:0|[1-9]\d*)(?:\.\d*)?(?:[eE][+-]?\d*)?)?/y

/** Comparing the names of larger objects with each other would take too long. */
const MOST_COMPARED_NAMES = 100

/**
 * Indents a JSON text. It goes over the text once and copies it in long pieces, which is faster
 * than writing the value anew, and keeps every digit.
 */
export class JsonFormatter {
  /** False when the value has fewer members than the text, or has them in another order. */
  keepsMembers = true
  /** The numbers that a double can't hold. */
  readonly exactNumbers: TextRange[] = []

  private readonly text: string
  private at = 0
  /** The text before this place is in the output. */
  private copied = 0
  private output = ''
  private readonly lineStarts: string[] = []
  /** Hashes of the names so far in the objects around this place; the array never shrinks. */
  private readonly names: number[] = []
  private nameCount = 0
  /** Whether the last text had an escape. */
  private hasEscape = false

  constructor(text: string) {
    this.text = text
  }

  format(): string {
    this.readValue(0)
    if (this.at < this.text.length) this.fail()
    this.write('')
    // Makes the engine join the pieces at once: hundreds of thousands of them would slow down the
    // garbage collection of whatever runs next.
    void this.output.charCodeAt(0)
    return this.output
  }

  private readValue(depth: number): void {
    this.dropBlanks()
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
      case LETTER_F:
      case LETTER_N:
        if (!this.skip(WORD)) this.failInToken(this.at)
        break
      default:
        if (!this.skip(PLAIN_NUMBER)) this.readUnusualNumber()
    }
    this.dropBlanks()
  }

  private readObject(depth: number): void {
    const firstName = this.nameCount
    this.at += 1
    this.dropBlanks()
    if (this.skipCharacter(OBJECT_END)) return
    this.write(this.lineStart(depth + 1))
    do {
      this.dropBlanks()
      this.readName(firstName)
      this.dropBlanks()
      if (!this.skipCharacter(COLON)) this.fail()
      this.write(' ')
      this.readValue(depth + 1)
    } while (this.skipComma(depth + 1))
    this.write(this.lineStart(depth))
    if (!this.skipCharacter(OBJECT_END)) this.fail()
    this.nameCount = firstName
  }

  private readList(depth: number): void {
    this.at += 1
    this.dropBlanks()
    if (this.skipCharacter(LIST_END)) return
    this.write(this.lineStart(depth + 1))
    do this.readValue(depth + 1)
    while (this.skipComma(depth + 1))
    this.write(this.lineStart(depth))
    if (!this.skipCharacter(LIST_END)) this.fail()
  }

  private readName(firstName: number): void {
    const initial = this.text.charCodeAt(this.at + 1)
    const hash = this.readText()
    // Objects put members named by whole numbers first; an escape may hide any name.
    if ((initial >= ZERO && initial <= NINE) || this.hasEscape) this.keepsMembers = false
    for (let index = firstName; index < this.nameCount; index += 1) {
      if (this.names[index] === hash) this.keepsMembers = false
    }
    if (this.nameCount - firstName === MOST_COMPARED_NAMES) {
      this.keepsMembers = false
    } else {
      this.names[this.nameCount] = hash
      this.nameCount += 1
    }
  }

  /** Gives a hash of the text. */
  private readText(): number {
    const { text } = this
    const start = this.at
    if (text.charCodeAt(start) !== QUOTE) this.fail()
    this.hasEscape = false
    let hash = 0
    let at = start + 1
    for (let code = text.charCodeAt(at); code !== QUOTE; code = text.charCodeAt(at)) {
      if (code === BACKSLASH) {
        ESCAPE.lastIndex = at
        if (!ESCAPE.test(text)) this.failInToken(at)
        at = ESCAPE.lastIndex
        this.hasEscape = true
      } else if (code >= BLANK) {
        hash = (hash * 31 + code) | 0
        at += 1
      } else {
        this.fail(at)
      }
    }
    this.at = at + 1
    if (this.hasEscape) this.rewrite(start, JSON.stringify(JSON.parse(text.slice(start, this.at))))
    return hash
  }

  private readUnusualNumber(): void {
    const start = this.at
    if (!this.skip(NUMBER)) this.failInToken(start)
    const number = readJsonNumber(this.text.slice(start, this.at))
    if (number instanceof ExactNumber) this.exactNumbers.push({ start, end: this.at })
    else this.rewrite(start, String(number))
  }

  private rewrite(start: number, written: string): void {
    this.output += this.text.slice(this.copied, start) + written
    this.copied = this.at
  }

  private write(written: string): void {
    this.output += this.text.slice(this.copied, this.at) + written
    this.copied = this.at
  }

  private lineStart(depth: number): string {
    this.lineStarts[depth] ??= `\n${'  '.repeat(depth)}`
    return this.lineStarts[depth]
  }

  private dropBlanks(): void {
    const { text } = this
    if (!(text.charCodeAt(this.at) <= BLANK)) return
    this.write('')
    while (isBlank(text.charCodeAt(this.at))) this.at += 1
    this.copied = this.at
  }

  private skip(pattern: RegExp): boolean {
    pattern.lastIndex = this.at
    const found = pattern.test(this.text)
    if (found) this.at = pattern.lastIndex
    return found
  }

  private skipComma(depth: number): boolean {
    if (!this.skipCharacter(COMMA)) return false
    this.write(this.lineStart(depth))
    return true
  }

  private skipCharacter(code: number): boolean {
    if (this.text.charCodeAt(this.at) !== code) return false
    this.at += 1
    return true
  }

  /** An escape, a word or a number begins here and goes wrong later. */
  private failInToken(start: number): never {
    TOKEN_START.lastIndex = start
    TOKEN_START.test(this.text)
    this.fail(TOKEN_START.lastIndex)
  }

  private fail(offset = this.at): never {
    throw new JsonPlaceError(offset)
  }
}

function isBlank(code: number): boolean {
  return code === BLANK || code === LINE_FEED || code === CARRIAGE_RETURN || code === TAB
}
