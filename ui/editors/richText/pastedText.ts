import { Fragment, type ResolvedPos, Slice } from '@tiptap/pm/model'

export function cleanPastedText(text: string): string {
  return text.replaceAll('\r\n', '\n').replaceAll('\u00a0', ' ')
}

/** Each line as a paragraph, but code as code: paragraphs would lose its indentation. */
export function readPastedText(text: string, $context: ResolvedPos): Slice {
  const { schema } = $context.doc.type
  if (looksLikeCode(text)) {
    const code = schema.text(text.replace(/^\n+/, '').trimEnd())
    return new Slice(Fragment.from(schema.node('codeBlock', null, code)), 0, 0)
  }
  const paragraphs = text
    .split(/[\r\n]+/)
    .map((line) =>
      schema.node('paragraph', null, line ? schema.text(line, $context.marks()) : undefined),
    )
  return new Slice(Fragment.from(paragraphs), 0, 0)
}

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
