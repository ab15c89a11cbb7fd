import { Fragment, type ResolvedPos, Slice } from '@tiptap/pm/model'

export function cleanPastedText(text: string): string {
  return text.replaceAll('\r\n', '\n').replaceAll('\u00a0', ' ')
}

/** Each line as a paragraph, but code as code: paragraphs would lose its indentation. */
export function readPastedText(text: string, $context: ResolvedPos): Slice {
  const { schema } = $context.doc.type
  const blocks = partsOf(text).flatMap((part) => {
    if (part.isCode) {
      return schema.node('codeBlock', null, schema.text(withoutBlankEdges(part.text)))
    }
    return part.text
      .split(/[\r\n]+/)
      .map((line) =>
        schema.node('paragraph', null, line ? schema.text(line, $context.marks()) : undefined),
      )
  })
  return new Slice(Fragment.from(blocks), 0, 0)
}

interface Part {
  readonly text: string
  readonly isCode: boolean
}

/** Where fences mark code, as in a README, nothing else is code. Those in comments mark none. */
function partsOf(text: string): readonly Part[] {
  if (!FENCED_CODE.test(text.replace(COMMENTS, ''))) {
    // In YAML, a name begins whatever is neither indented nor a comment.
    const isYaml = text.match(/^[^ \t\n#].*/gm)?.every((line) => NAMED.test(line))
    const pieces = isYaml ? [text] : piecesOf(text)
    return pieces.map((piece) => ({ text: piece, isCode: looksLikeCode(piece) }))
  }
  return text
    .split(FENCED_CODE)
    .map((part, index) => ({ text: withoutBlankEdges(part), isCode: index % 2 === 1 }))
    .filter((part) => part.text)
}

/**
 * Every second part of what it splits is code. Another fence inside it would show that the first one
 * ended code whose beginning was not copied. Deeper ones stand in the descriptions of a YAML file.
 */
const FENCED_CODE = /^ {0,3}```[^`\n]*\n((?:(?! *```).*\n)*) *```[ \t]*$/m

function withoutBlankEdges(text: string): string {
  return text.replace(/^\n+/, '').trimEnd()
}

/** Each sentence by itself, and the lines between two of them in one piece. */
function piecesOf(text: string): readonly string[] {
  const pieces: string[] = []
  let breaks = ''
  let mayGoOn = false
  for (const [, line = '', following = ''] of text.matchAll(LINES)) {
    const isSentence = SENTENCE.test(line)
    if (mayGoOn && !isSentence) pieces.push(`${pieces.pop()}${breaks}${line}`)
    else pieces.push(line)
    breaks = following
    mayGoOn = !isSentence
  }
  return pieces
}

/** One that begins a line, or a docstring. Whatever it says, it belongs to the code around it. */
const COMMENT = String.raw`^(?:[ \t]*(?:/\*.*?\*/|<!--.*?-->)|[^\n"]*""".*?""")[^\n]*`
const COMMENTS = new RegExp(COMMENT, 'gms')
/** Each with the breaks after it. */
const LINES = new RegExp(String.raw`(${COMMENT}|[^\n]+|^)(\n*)`, 'gms')

/** Signs of lists and headings may stand before it. */
const SIGN = String.raw`(?:[-*+>\u2022]|##+|\d+[.)]) +`
/** In code, a quote, a colon or the sign of a comment stands before the first Korean letter. */
const KOREAN = String.raw`[[(]?(?:\w(?:[./-]?[\w ])*)?[\uac00-\ud7a3]`
const ENGLISH = "[A-Z][a-z']*,? [A-Za-z]+,? [A-Za-z]"
/** As it begins. What ends with an open bracket belongs to the lines in it. */
const SENTENCE = new RegExp(String.raw`^(?!.*[{[(\\][ \t]*$)(?:${SIGN})?(?:${KOREAN}|${ENGLISH})`)

/** By an indented line that goes on with what the line above it opened, or by a docstring. */
function looksLikeCode(text: string): boolean {
  return CODE.some((lines) => lines.test(text))
}

const NAME = String.raw`["']?[\w./$@{}-]+["']?:`

const NAMED = new RegExp(String.raw`^(?:- )?${NAME}(?!\S)`)

const CODE = [
  /[{[(\\][ \t]*\n[ \t]+(?!(?:[-*\u2022]|\d+[.)])\s)\S/,
  new RegExp(String.raw`^[ \t]*(?:- )?${NAME}[ \t]*\n[ \t]+${NAME}[ \t]+\S`, 'm'),
  /<[^<>\n]+>[ \t]*\n[ \t]+<[\w/!]/,
  /^[ \t]*\w*"""/m,
]
