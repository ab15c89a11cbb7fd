import { expect, it } from 'vitest'
import { type DocumentBodyInput, EMPTY_DOCUMENT } from '../api/documents.ts'
import type { BodyFieldRowBody } from '../api/rows.ts'
import { mergeDocument } from './mergeDocument.ts'

/** A row, or a block or paragraph of a guide. */
interface Line {
  /** By which its writers know it, whatever became of it. */
  readonly id: string
  readonly name: string
  readonly text: string
  /** Of an object or a text block. */
  readonly kids?: readonly Line[]
}

type Lines = readonly Line[]

/** What somebody makes of one line; it leaves a text of theirs. */
type Change = (line: Line, text: string) => Lines
type Changes = Readonly<Record<string, Change>>

const added = (text: string): Line => ({ id: text, name: text, text })
const line = (id: string, kids?: Lines): Line => ({ ...added(id), ...(kids && { kids }) })

const LINE_CHANGES: Changes = {
  'insert above': (old, text) => [added(text), old],
  'insert below': (old, text) => [old, added(text)],
  delete: () => [],
}
const ROW_CHANGES: Changes = {
  ...LINE_CHANGES,
  describe: (old, text) => [{ ...old, text }],
  rename: (old, name) => [{ ...old, name }],
  wrap: (old, text) => [line(text, [old])],
}
const OBJECT_CHANGES: Changes = {
  ...ROW_CHANGES,
  'rename and describe': (old, text) => [{ ...old, name: text, text }],
  'rename and add to': ({ kids = [], ...old }, text) => [
    { ...old, name: text, kids: [...kids, added(text)] },
  ],
}
const PARAGRAPH_CHANGES: Changes = {
  ...LINE_CHANGES,
  change: (old, text) => [{ ...old, text: `${old.text} ${text}` }],
}
const BLOCK_CHANGES: Changes = {
  ...LINE_CHANGES,
  'insert a text below': (old, text) => [old, line(text, [added(text)])],
}

/** Each further row adds hundreds of pairs, but finds no more. */
const ROWS: Lines = [line('a'), line('b', [line('c'), line('d', [line('e'), line('f')])])]
const BLOCKS: Lines = [
  line('a', [line('b'), line('c'), line('d')]),
  line('e'),
  line('f', [line('g')]),
]

function writeFields(lines: Lines, depth = 0): readonly BodyFieldRowBody[] {
  const unsaid = { exampleValue: '', defaultValue: '', enumValues: '', length: '', required: false }
  return lines
    .flatMap(({ name, text, kids }): readonly BodyFieldRowBody[] => [
      {
        ...{ fieldName: name, type: kids ? 'OBJECT' : 'STRING', description: text, depth },
        ...{ ...unsaid, sortOrder: 0 },
      },
      ...writeFields(kids ?? [], depth + 1),
    ])
    .map((row, sortOrder) => ({ ...row, sortOrder }))
}

function writeMappings(lines: Lines, depth = 0): readonly object[] {
  return lines.flatMap(({ id, name, text, kids }) => [
    { id, depth, source: { name }, rule: text, target: { name: 'same' } },
    ...writeMappings(kids ?? [], depth + 1),
  ])
}

const writeGuide = (textBlock: (html: string) => string) => (blocks: Lines) => ({
  content: blocks
    .map(({ text, kids }) =>
      kids
        ? textBlock(kids.map((paragraph) => `<p>${paragraph.text}</p>`).join(''))
        : `<section data-text-block="section"><h2>${text}</h2></section>`,
    )
    .join(''),
})

const saveGuide = writeGuide(
  (html) => `<section data-text-block="rich"><div data-text-role="rich">${html}</div></section>`,
)

interface Kind {
  readonly documentType: DocumentBodyInput['documentType']
  readonly lines: Lines
  readonly changesOf: (line: Line) => Readonly<Record<string, Change>>
  readonly write: (lines: Lines) => Partial<DocumentBodyInput>
  /** How it was stored before the two came. */
  readonly writeBase?: Kind['write']
}

const ROW_LIST = {
  lines: ROWS,
  changesOf: ({ kids }: Line) => (kids ? OBJECT_CHANGES : ROW_CHANGES),
}
const GUIDE = {
  documentType: 'TEXT',
  lines: BLOCKS,
  changesOf: (line: Line) => (BLOCKS.includes(line) ? BLOCK_CHANGES : PARAGRAPH_CHANGES),
  write: saveGuide,
} as const

const KINDS: Readonly<Record<string, Kind>> = {
  'a body': {
    ...ROW_LIST,
    documentType: 'API',
    write: (lines) => ({ requestFields: writeFields(lines) }),
  },
  'a mapping': {
    ...ROW_LIST,
    documentType: 'INTERFACE',
    write: (lines) => ({ content: JSON.stringify({ requestMappings: writeMappings(lines) }) }),
  },
  'a guide': GUIDE,
  'a guide without text blocks': { ...GUIDE, writeBase: writeGuide((html) => html) },
}

const [MINE, THEIRS] = ['Anna', 'Ben']

it.each(Object.entries(KINDS))('two people change %s', (_, kind) => {
  const { documentType, lines, changesOf, write, writeBase = write } = kind
  const before = { ...EMPTY_DOCUMENT, documentType, requestBodyFormat: 'JSON' } as const
  const editsBy = (writer: string) =>
    everyLine(lines).flatMap((line) =>
      Object.entries(changesOf(line)).map(([name, change]) => {
        const edit = (lines: Lines) => replaceLine(lines, line.id, (old) => change(old, writer))
        const edited = edit(lines) ?? lines
        return {
          name: `${name} ${line.id}`,
          edit,
          edited,
          document: { ...before, ...write(edited) },
        }
      }),
    )
  const faults: string[] = []
  const earlier = editsBy(THEIRS)
  for (const mine of editsBy(MINE)) {
    for (const theirs of earlier) {
      const base = { ...before, ...writeBase(lines) }
      const { content, replaced } = mergeDocument(base, mine.document, theirs.document)
      const isTold = replaced.length > 0
      const hasAll = (document: DocumentBodyInput, writer: string) =>
        countOf(writer, content) >= countOf(writer, document)
      const isLost = !hasAll(mine.document, MINE) || !(isTold || hasAll(theirs.document, THEIRS))

      const [last, first] = [mine.edit(theirs.edited), theirs.edit(mine.edited)]
      const inTurn = last && [last, swapAdded(last)].map((lines) => textOf(write(lines)))
      const isEitherWay = first && inTurn?.includes(textOf(write(first)))
      const isWrong = isEitherWay && (isTold || !inTurn?.includes(textOf(content)))
      if (isLost || isWrong || !isTree(content.requestFields)) {
        faults.push(`${mine.name}, ${theirs.name}`)
      }
    }
  }
  expect(faults).toEqual([])
})

function everyLine(lines: Lines): Lines {
  return lines.flatMap((line) => [line, ...everyLine(line.kids ?? [])])
}

/** Null if there is no such line. */
function replaceLine(lines: Lines, id: string, change: (line: Line) => Lines): Lines | null {
  if (!everyLine(lines).some((line) => line.id === id)) return null
  return lines.flatMap((line) => {
    if (line.id === id) return change(line)
    const kids = line.kids && replaceLine(line.kids, id, change)
    return kids ? { ...line, kids } : line
  })
}

/** New lines in one place may stand in either order. */
function swapAdded(lines: Lines): Lines {
  const isAdded = (line: Line | undefined) => line && [MINE, THEIRS].includes(line.id)
  const at = lines.findIndex((line, index) => isAdded(line) && isAdded(lines[index + 1]))
  if (at >= 0) return lines.toSpliced(at, 2, ...lines.slice(at, at + 2).reverse())
  return lines.map((line) => (line.kids ? { ...line, kids: swapAdded(line.kids) } : line))
}

function textOf({ requestFields, content }: Partial<DocumentBodyInput>): string {
  return JSON.stringify([requestFields ?? [], content ?? ''])
}

function countOf(word: string, document: DocumentBodyInput): number {
  return textOf(document).split(word).length
}

function isTree(rows: readonly BodyFieldRowBody[]): boolean {
  return rows.every(({ depth }, index) => depth <= (rows[index - 1]?.depth ?? -1) + 1)
}
