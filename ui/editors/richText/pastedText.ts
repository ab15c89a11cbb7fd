import { Fragment, type ResolvedPos, Slice } from '@tiptap/pm/model'

export function cleanPastedText(text: string): string {
  return text.replaceAll('\r\n', '\n').replaceAll('\u00a0', ' ')
}

/** Each line as a paragraph, but code as code: paragraphs would lose its indentation. */
export function readPastedText(text: string, $context: ResolvedPos): Slice {
  const { schema } = $context.doc.type
  const pieces = piecesOf(text)
  const blocks = pieces.flatMap((piece, index) => {
    if (looksLikeCode(piece)) {
      const code = schema.text(piece.replace(/^\n+/, '').trimEnd())
      return schema.node('codeBlock', null, code)
    }
    const beside = [pieces[index - 1] ?? '', pieces[index + 1] ?? '']
    if (FENCE.test(piece) && beside.some(looksLikeCode)) return []
    return piece
      .split(/[\r\n]+/)
      .map((line) =>
        schema.node('paragraph', null, line ? schema.text(line, $context.marks()) : undefined),
      )
  })
  return new Slice(Fragment.from(blocks), 0, 0)
}

/** Each line that is no code by itself, and the lines between two of those in one piece. */
function piecesOf(text: string): readonly string[] {
  const pieces: string[] = []
  let breaks = ''
  let mayGoOn = false
  for (const part of text.split(/(\n+)/)) {
    if (part.startsWith('\n')) {
      breaks = part
      continue
    }
    const isText = SENTENCE.test(part) || FENCE.test(part)
    if (mayGoOn && !isText) pieces.push(`${pieces.pop()}${breaks}${part}`)
    else pieces.push(part)
    mayGoOn = !isText
  }
  return pieces
}

/** Signs of lists and headings may stand before it. */
const SIGN = String.raw`(?:[-*+>\u2022]|##+|\d+[.)]) +`
/** In code, another sign than these stands before the first Korean letter. */
const KOREAN = String.raw`[[(]?(?:\w[\w ]*)?[\uac00-\ud7a3]`
const ENGLISH = "[A-Z][a-z']*,? [a-z]+,? [a-z]"
/** By its beginning. One that opens a bracket belongs to what is in it. */
const SENTENCE = new RegExp(String.raw`^(?!.*[{[(\\][ \t]*$)(?:${SIGN})?(?:${KOREAN}|${ENGLISH})`)

const FENCE = /^ *```/

/** By an indented line that goes on with what the line above it opened. */
function looksLikeCode(text: string): boolean {
  return CODE.some((lines) => lines.test(text))
}

const NAME = String.raw`["']?[\w./$@{}-]+["']?:`

const CODE = [
  /[{[(\\][ \t]*\n[ \t]+(?!(?:[-*\u2022]|\d+[.)])\s)\S/,
  new RegExp(String.raw`^[ \t]*(?:- )?${NAME}[ \t]*\n[ \t]+${NAME}[ \t]+\S`, 'm'),
  /<[^<>\n]+>[ \t]*\n[ \t]+<[\w/!]/,
]
