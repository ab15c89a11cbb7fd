import { readdirSync, readFileSync } from 'node:fs'
import { posix } from 'node:path'
import { parseAst } from 'rolldown/parseAst'
import { expect, it } from 'vitest'
import { ENGLISH_DICTIONARY, ENGLISH_TEXTS, type EnglishTexts } from './englishDictionary.ts'

/**
 * Every Korean text in these folders is taken for one that a person sees, except the words that a
 * program looks for (`includes('삭제')`, `name === '삭제'`, a regular expression).
 */
const FOLDERS = ['ui', 'backend', 'site']

/** Their texts may be Korean only, or have their English ones elsewhere, but the interface shows them, too. */
const OTHER_SOURCES = ['demo', 'host', 'contract']

/** Has a dictionary of its own, so that here only counts what it gives to these. */
const SITE = 'site/'
const TRANSLATORS = ['translate', 'translatedTexts']

/** Texts that stay Korean, and why. */
const KOREAN_IN_BOTH_LANGUAGES: ReadonlyMap<string, string> = new Map([
  ['한국어', 'each language is named in itself'],
  ['데모 · 파트너 API 운영 허브', 'a workspace is recognised by this name'],
  ['배포 현황 조회', 'the title of a document in the demo'],
  ['주문 동기화 작업 생성', 'the title of a document in the demo'],
  ['{0}님이 "{1}" 워크스페이스에 초대했습니다.', 'part of an e-mail in both languages'],
])

/** Counts that a message may name, whoever wrote it. */
const COUNTS: readonly string[] = [
  '개',
  '{0}개 항목',
  '링크 {0}개',
  '문서 {0}건',
  '쿼리 파라미터 {0}개 사용',
  '헤더 {0}개 사용',
]

/** Files and folders whose texts the interface never shows, and why. */
const OTHER_READERS: ReadonlyMap<string, string> = new Map([
  ['backend/accounts/codes.ts', 'an e-mail in both languages'],
  ['backend/accounts/googleReturnPage.ts', 'a page of its own, in both languages'],
  ['backend/schema/', 'what databases hold'],
  ['backend/testing/', 'data for tests'],
  ['ui/core/components/sheet/', 'a page for developers'],
  ['ui/editors/sheet/', 'a page for developers'],
  ['backend/workspaces/sampleDocuments.ts', 'documents that belong to a user'],
  ['backend/workspaces/sampleInterface.ts', 'documents that belong to a user'],
])

/** What answers differently after a change of language, and what makes a component ask again. */
const GIVING_TEXT = ['ui/core/language/languageStore.ts#language']
const FOLLOWING = ['ui/core/language/useAppLanguage.ts#useAppLanguage']

/** A function or a variable at the top of a file. Ids are `file#name`. */
interface Declaration {
  readonly id: string
  readonly isComponent: boolean
  readonly isAsync: boolean
  readonly uses: readonly string[]
}

interface Finding {
  readonly text: string
  readonly position: number
  readonly advice: string
}

interface SyntaxNode {
  readonly type: string
  readonly start: number
  readonly [member: string]: unknown
}

/** `shown`: goes to an element as it stands. `passed`: a call may translate it. `foreign`: no text of ours. */
type Place = 'shown' | 'passed' | 'foreign'

it('gives every Korean text an English one', () => {
  const findings = FOLDERS.flatMap(listSources).flatMap((file) => {
    const code = readFileSync(file, 'utf8')
    return findUntranslated(code, file).map(({ text, position, advice }) => {
      const line = code.slice(0, position).split('\n').length
      return `${file}:${line}  ${JSON.stringify(text)}\n    ${advice}`
    })
  })
  if (findings.length > 0) expect.fail(`${findings.length} texts:\n${findings.join('\n')}`)
})

it('keeps no English text in the file of a folder that does without it', () => {
  const users = new Map<string, Set<string>>()
  for (const file of FOLDERS.flatMap(listSources)) {
    forEachText(readFileSync(file, 'utf8'), file, (_node, text) => {
      const key = withoutNumbers(text)
      users.set(key, (users.get(key) ?? new Set()).add(areaOf(file)))
    })
  }
  const strangers = Object.entries<EnglishTexts>(ENGLISH_TEXTS)
    .filter(([area]) => area !== 'core' && area !== 'host')
    .flatMap(([area, texts]) => Object.keys(texts).map((text) => ({ area, text })))
    .filter(({ area, text }) => users.get(withoutNumbers(text))?.has(area) === false)
    .map(({ area, text }) => `${area}.json: ${text}`)
  expect(strangers, 'move them to their own folder, or to core.json if several have them').toEqual(
    [],
  )
})

it('keeps no English text whose Korean one is gone', () => {
  const texts = [...FOLDERS, ...OTHER_SOURCES].flatMap(listSources).flatMap(readKoreanTexts)
  const known = new Set([...texts, ...COUNTS].map(withoutNumbers))
  const gone = [...ENGLISH_DICTIONARY.keys()].filter((text) => !known.has(withoutNumbers(text)))
  expect(gone, 'remove them from ui/i18n/').toEqual([])
})

it('lets every component that shows text follow the language', () => {
  const declarations = ['ui', 'site'].flatMap(listSources).flatMap(readDeclarations)
  const components = declarations.filter(({ isComponent }) => isComponent)
  // What a function gives later, such as the message of a failed call, is not drawn by its caller.
  const helpers = declarations.filter(({ isComponent, isAsync }) => !isComponent && !isAsync)
  const givingText = withUsers(GIVING_TEXT, helpers)
  const following = withUsers(FOLLOWING, helpers)
  const forgetful = components
    .filter(({ uses }) => uses.some((id) => givingText.has(id)))
    .filter(({ uses }) => !uses.some((id) => following.has(id)))
    .map(({ id }) => id)
  expect(forgetful, 'call useAppLanguage() or useTranslator() first in each').toEqual([])
})

/** A text that has its numbers already is read as the entry with placeholders. */
function withoutNumbers(text: string): string {
  return text.replace(/\{\d\}|\d+/g, '#')
}

function listSources(folder: string): string[] {
  return readdirSync(folder, { recursive: true, encoding: 'utf8' })
    .filter((name) => /\.tsx?$/.test(name) && !/\.test\.tsx?$/.test(name))
    .map((name) => `${folder}/${name.replaceAll('\\', '/')}`)
    .filter((file) => ![...OTHER_READERS.keys()].some((path) => file.startsWith(path)))
}

function findUntranslated(code: string, file: string): Finding[] {
  const findings: Finding[] = []
  const report = (node: SyntaxNode, text: string, advice: string) =>
    findings.push({ text, position: node.start, advice })
  const checkText = (node: SyntaxNode, text: string, isShown: boolean) => {
    if (KOREAN_IN_BOTH_LANGUAGES.has(text)) return
    if (isShown) report(node, text, 'Pass it through translate().')
    if (!ENGLISH_DICTIONARY.has(text)) {
      report(node, text, `Add its English text to ui/i18n/${areaOf(file)}.json.`)
    }
  }
  forEachText(code, file, checkText, (call) => checkValues(call, report))
  return findings
}

/** `ui/admin/labels.ts` belongs to "admin", `site/pages.ts` to "site". */
function areaOf(file: string): string {
  return file.split('/')[file.startsWith('ui/') ? 1 : 0] ?? ''
}

/** Every Korean text of ours in the file; `isShown` where it goes to an element as it stands. */
function forEachText(
  code: string,
  file: string,
  onText: (node: SyntaxNode, text: string, isShown: boolean) => void,
  onCall: (call: SyntaxNode) => void = () => {},
): void {
  const take = (node: SyntaxNode, written: string, place: Place) => {
    const text = written.trim()
    if (place !== 'foreign' && isKorean(text)) onText(node, text, place === 'shown')
  }
  const visit = (node: SyntaxNode, place: Place) => {
    if (node.type === 'Literal') {
      if (typeof node.value === 'string') take(node, node.value, place)
      return
    }
    if (node.type === 'TemplateLiteral') {
      const text = templateText(node)
      const constants = sqlConstants(text)
      if (constants) for (const constant of constants) take(node, constant, 'passed')
      else take(node, text, place)
    }
    if (node.type === 'CallExpression') onCall(node)
    const placeOfChildren = placeInside(node, place)
    const looksForWords = isSearch(node)
    forEachChild(node, (child) => {
      if (child.type === 'JSXText') take(child, String(child.value), placeOfChildren)
      else if (!looksForWords || child.type !== 'Literal') visit(child, placeOfChildren)
    })
  }
  if (isKorean(code)) visit(parse(code, file), file.startsWith(SITE) ? 'foreign' : 'passed')
}

function placeInside(node: SyntaxNode, place: Place): Place {
  if (node.type === 'CallExpression') {
    const { name = '' } = node.callee as { name?: string }
    return place === 'foreign' && !TRANSLATORS.includes(name) ? 'foreign' : 'passed'
  }
  if (node.type === 'JSXOpeningElement' && nameOf(node.name) === 'TranslatedText') return 'passed'
  if (node.type === 'JSXAttribute' && nameOf(node.name) === 'text') return place
  return place === 'passed' && node.type.startsWith('JSX') ? 'shown' : place
}

function readKoreanTexts(file: string): string[] {
  const code = readFileSync(file, 'utf8')
  const texts: string[] = []
  const visit = (node: SyntaxNode) => {
    if (node.type === 'Literal' || node.type === 'JSXText') texts.push(String(node.value).trim())
    if (node.type === 'TemplateLiteral') {
      const text = templateText(node)
      texts.push(...(sqlConstants(text) ?? [text.trim()]))
    }
    forEachChild(node, visit)
  }
  if (isKorean(code)) visit(parse(code, file))
  return texts.filter(isKorean)
}

/** With `{0}` in place of the first value. */
function templateText(node: SyntaxNode): string {
  const parts = (node.quasis as { value: { cooked: string } }[]).map((q) => q.value.cooked)
  return parts.reduce((all, part, index) => `${all}{${index - 1}}${part}`)
}

/** The texts inside a query, or null for any other text. */
function sqlConstants(text: string): string[] | null {
  if (!/^\s*(?:SELECT|INSERT|UPDATE|WITH)\b/.test(text)) return null
  return text.match(/'[^']*'/g)?.map((quoted) => quoted.slice(1, -1)) ?? null
}

/** A comparison, or a call that looks for a word: the word itself is not shown. */
function isSearch(node: SyntaxNode): boolean {
  if (node.type === 'BinaryExpression') return /^[!=]==$/.test(String(node.operator))
  if (node.type !== 'CallExpression') return false
  const { property } = node.callee as { property?: { name?: string } }
  return /^(?:includes|startsWith|endsWith|indexOf|split)$/.test(property?.name ?? '')
}

/** `translate('문서 {0}개', { 0: count })` names the placeholders that the text has. */
function checkValues(
  call: SyntaxNode,
  report: (node: SyntaxNode, text: string, advice: string) => void,
): void {
  const { name } = call.callee as { name?: string }
  const [text, values] = call.arguments as SyntaxNode[]
  if (name !== 'translate' || typeof text?.value !== 'string') return
  if (values && values.type !== 'ObjectExpression') return
  const properties = (values?.properties ?? []) as { key?: { name?: string; value?: unknown } }[]
  const given = properties.map(({ key }) => String(key?.value ?? key?.name)).sort()
  const wanted = [...new Set(Array.from(text.value.matchAll(/\{(\d)\}/g), ([, digit]) => digit))]
  if (given.join() !== wanted.sort().join()) {
    report(text, text.value, `It has the placeholders [${wanted}], but the values are [${given}].`)
  }
}

/** The ids, and those of all declarations that use one of them, also by way of others. */
function withUsers(ids: readonly string[], declarations: readonly Declaration[]): Set<string> {
  const known = new Set(declarations.map(({ id }) => id))
  expect(
    ids.filter((id) => !known.has(id)),
    'moved or renamed',
  ).toEqual([])
  const found = new Set(ids)
  for (const used of found) {
    for (const { id, uses } of declarations) if (uses.includes(used)) found.add(id)
  }
  return found
}

function readDeclarations(file: string): Declaration[] {
  const statements = parse(readFileSync(file, 'utf8'), file).body as SyntaxNode[]
  const imported = new Map(statements.flatMap((statement) => readImports(statement, file)))
  return statements
    .map((statement) => (statement.declaration ?? statement) as SyntaxNode)
    .flatMap((node) =>
      node.type === 'FunctionDeclaration' ? [node] : ((node.declarations ?? []) as SyntaxNode[]),
    )
    .map((node) => {
      const name = nameOf(node.id)
      return {
        id: `${file}#${name}`,
        isComponent: file.endsWith('x') && /^[A-Z].*[a-z]/.test(name),
        isAsync: node.async === true,
        uses: [...namesInside(node)].map((used) => imported.get(used) ?? `${file}#${used}`),
      }
    })
}

function readImports(statement: SyntaxNode, file: string): [name: string, id: string][] {
  if (statement.type !== 'ImportDeclaration') return []
  const from = posix.join(posix.dirname(file), (statement.source as { value: string }).value)
  return (statement.specifiers as SyntaxNode[]).map(({ local, imported }) => [
    nameOf(local),
    `${from}#${nameOf(imported)}`,
  ])
}

/** Without those of types and of properties. */
function namesInside(node: SyntaxNode, names = new Set<string>()): Set<string> {
  if (node.type === 'Identifier') names.add(nameOf(node))
  forEachChild(node, (child) => {
    const isProperty = !node.computed && (child === node.property || child === node.key)
    if (!isProperty && !child.type.startsWith('TSType')) namesInside(child, names)
  })
  return names
}

function nameOf(node: unknown): string {
  return isNode(node) ? String(node.name) : ''
}

function parse(code: string, file: string): SyntaxNode {
  return parseAst(code, { lang: file.endsWith('x') ? 'tsx' : 'ts' }) as unknown as SyntaxNode
}

/** Without a list of the children: the whole interface has some hundred thousand nodes. */
function forEachChild(node: SyntaxNode, visit: (child: SyntaxNode) => void): void {
  for (const name in node) {
    const member = node[name]
    if (Array.isArray(member)) {
      for (const item of member) if (isNode(item)) visit(item)
    } else if (isNode(member)) visit(member)
  }
}

function isNode(value: unknown): value is SyntaxNode {
  return typeof value === 'object' && value !== null && 'type' in value
}

function isKorean(text: string): boolean {
  return /[\u3131-\u318e\uac00-\ud7a3]/.test(text)
}
