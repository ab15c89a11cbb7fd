import { Lexer, type MarkedOptions, Parser, Renderer, type Tokens } from 'marked'
import { escapeHtml } from '../../../contract/guide/escapeHtml.ts'
import { Emphasis } from './emphasis.ts'
import { withoutSharedIndent } from './indentation.ts'
import { withMeantBreaks } from './lineBreaks.ts'

/** The HTML of a Markdown text. Tags in it stay as they are. */
export function markdownToHtml(text: string): string {
  const source = withoutSharedIndent(text.replace(/\r\n?/g, '\n'))
  if (mostCells(source) > MOST_CELLS) throw new RangeError('Too many cells')
  const lexer = new Lexer(OPTIONS)
  lexer.blockTokens(source, lexer.tokens)
  for (const { src, tokens } of lexer.inlineQueue) {
    lexer.state.inRawBlock = false
    lexer.inlineTokens(withMeantBreaks(withPatterns(withNamedNote(src))), tokens)
  }
  return Parser.parse(lexer.tokens, OPTIONS)
}

/** Every row of a table gets as many cells as its head has, so that a short text could ask for millions. */
function mostCells(source: string): number {
  const lines = source.split('\n')
  const columns = lines.map((line) => (UNDER_HEAD.test(line) ? line.split('|').length : 0))
  return Math.max(...columns) * lines.length
}

const UNDER_HEAD = /^[\s>|:-]+$/
const MOST_CELLS = 30_000

/** "[!NOTE]" begins a note. */
function withNamedNote(paragraph: string): string {
  return paragraph.replace(
    /^\[!([A-Z])([A-Z]+)\]\s*/i,
    (_, first: string, rest: string) => `**${first.toUpperCase()}${rest.toLowerCase()}:** `,
  )
}

/** In a word like `^\d+\.\d+$` no character is a mark. */
function withPatterns(paragraph: string): string {
  if (!paragraph.includes('\\')) return paragraph
  return paragraph.replace(/`[^`]*`|(?<![^\s`])[^\s`]*\\[a-z][^\s`]*/gi, (word) =>
    word.startsWith('`') ? word : word.replace(/[!-/:-@[-_{-~]/g, '\\$&'),
  )
}

class AsWritten extends Renderer {
  override link({ href, raw, tokens, autolink }: Tokens.Link): string {
    const label = this.parser.parseInline(tokens)
    // Where a bare address ends is a guess that takes in the Korean letters behind it.
    const isBare = autolink === true && !raw.startsWith('<')
    return isBare ? label : `<a href="${escapeHtml(href)}">${label}</a>`
  }

  /** A fence names the language of its code; more than one word belongs to the code. */
  override code({ lang = '', text, ...token }: Tokens.Code): string {
    return super.code({ ...token, text: /\s/.test(lang.trim()) ? `${lang}\n${text}` : text })
  }

  /** "1~10, 20~30" is no text that was struck out, and one that was has to look so. */
  override del({ raw, tokens }: Tokens.Del): string {
    const mark = raw.startsWith('~~') ? '~~' : '~'
    return mark + this.parser.parseInline(tokens) + mark
  }

  override checkbox({ checked }: Tokens.Checkbox): string {
    return checked ? '[x] ' : '[ ] '
  }

  /** A year is no item number: dates are written "2026. 4. 1.". */
  override list(token: Tokens.List): string {
    if (Number(token.start) < 1000) return super.list(token)
    const tokens = Lexer.lexInline(withMeantBreaks(token.raw), this.options)
    return `<p>${this.parser.parseInline(tokens)}</p>`
  }
}

const OPTIONS: MarkedOptions = { gfm: true, renderer: new AsWritten(), hooks: new Emphasis() }
