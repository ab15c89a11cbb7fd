import { MSSQL, MySQL, PostgreSQL, SQLite, StandardSQL } from '@codemirror/lang-sql'
import { HighlightStyle, syntaxHighlighting, syntaxTree } from '@codemirror/language'
import { type Extension, Prec, RangeSetBuilder } from '@codemirror/state'
import { Decoration, type DecorationSet, type EditorView, ViewPlugin } from '@codemirror/view'
import { tags } from '@lezer/highlight'
import type { SqlDialect } from '../formatting/sqlDialects.ts'

const DIALECTS = {
  tsql: MSSQL,
  postgresql: PostgreSQL,
  mysql: MySQL,
  sqlite: SQLite,
  sql: StandardSQL,
}

export function sqlSyntax(dialect: SqlDialect): Extension {
  return [DIALECTS[dialect].language, colours, functionNames]
}

/** Beside those that every code editor has. */
const colours = syntaxHighlighting(
  HighlightStyle.define([
    { tag: tags.typeName, color: 'var(--app-code-key)', fontWeight: '600' },
    { tag: tags.operator, color: 'var(--app-code-punct)' },
    { tag: tags.comment, color: 'var(--app-code-comment)' },
  ]),
)

/** The grammar knows no calls. The highest marks lie innermost, so their colour wins. */
const functionNames = Prec.highest(
  ViewPlugin.define(
    (view) => ({
      marks: markFunctionNames(view),
      update({ docChanged, viewportChanged, state, startState }) {
        const isParsedAnew = syntaxTree(state) !== syntaxTree(startState)
        if (docChanged || viewportChanged || isParsedAnew) this.marks = markFunctionNames(view)
      },
    }),
    { decorations: ({ marks }) => marks },
  ),
)

const FUNCTION_NAME = Decoration.mark({
  attributes: { style: 'color: var(--app-code-function); font-weight: 600' },
})
const WORD_NODES: ReadonlySet<string> = new Set(['Identifier', 'Builtin', 'Keyword'])
const BEFORE_BRACKETS = /^(?:and|as|exists|from|in|join|not|on|or|over|using|values|where|with)$/i

function markFunctionNames({ state, visibleRanges }: EditorView): DecorationSet {
  const marks = new RangeSetBuilder<Decoration>()
  for (const range of visibleRanges) {
    syntaxTree(state).iterate({
      ...range,
      enter: ({ name, from, to }) => {
        if (!WORD_NODES.has(name) || state.sliceDoc(to, to + 1) !== '(') return
        if (!BEFORE_BRACKETS.test(state.sliceDoc(from, to))) marks.add(from, to, FUNCTION_NAME)
      },
    })
  }
  return marks.finish()
}
