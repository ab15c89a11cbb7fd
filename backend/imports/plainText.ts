/** A description as people read it, made of the Markdown or HTML that files hold. */
export function plainText(source: string): string {
  const text = source.trim()
  if (!/[<>&*_`[#\\|]/.test(text)) return text
  const code: string[] = []
  const keep = (content: string) => `${OPEN}${code.push(content) - 1}${CLOSE}`
  const marked = withoutMarkdown(
    withoutHtml(withoutCode(text.replace(/[\uE000-\uE003]/g, ''), keep)),
  )
  return marked
    .replace(/(?<![ \t])[ \t]+$/gm, '')
    .replace(/\n{3,}/g, '\n\n')
    .replace(/\uE000(\d+)\uE001/g, (_, index) => code[Number(index)] ?? '')
    .trim()
}

// Stand around the number of a piece of code, and at both ends of a list's item, while the rest is changed.
const OPEN = '\uE000'
const CLOSE = '\uE001'
const ITEM = '\uE002'
const ITEM_END = '\uE003'

/** Puts code aside, in which no character means anything. */
function withoutCode(text: string, keep: (content: string) => string): string {
  return text
    .replace(/^ *```.*\n((?:(?! *```).*\n)*) *```.*$/gm, (_, content: string) =>
      keep(content.trimEnd()),
    )
    .replace(/``([^`\n]+)``|`([^`\n]+)`/g, (_, twice?: string, once?: string) =>
      keep((twice ?? once ?? '').trim()),
    )
    .replace(/<code>([^<>]*)<\/code>/gi, (_, content: string) => keep(withoutEntities(content)))
}

const BLOCK = /^(?:p|div|h[1-6]|ul|ol|dl|table|pre|blockquote|note|important|fullname)$/
const LINE = /^(?:br|tr|dt|dd)$/
const INLINE =
  /^(?:a|b|i|u|s|em|strong|code|span|small|sub|sup|font|tt|kbd|img|hr|tbody|thead|td|th|center)$/

/** Takes out the tags of HTML. Others are placeholders such as `<token>` and belong to the text. */
function withoutHtml(text: string): string {
  const isHtml = /^<(?:p|div|ul|ol|h[1-6]|note|fullname)\b/i.test(text)
  const links: string[] = []
  const changed = (isHtml ? text.replace(/\s+/g, ' ') : text).replace(
    / ?<(\/?)([a-z][a-z\d]*)((?:\s[^<>]*)?)\/?> ?/gi,
    (tag, slash: string, typedName: string, attributes: string) => {
      const name = typedName.toLowerCase()
      const isEnd = slash !== ''
      if (name === 'li') return isEnd ? ITEM_END : ITEM
      if (BLOCK.test(name)) return '\n\n'
      if (LINE.test(name)) return isEnd ? '' : '\n'
      if (!INLINE.test(name)) return tag
      const [before = '', after = ''] = [/^ /.exec(tag)?.[0], / $/.exec(tag)?.[0]]
      if (name !== 'a') return before + after
      if (!isEnd) links.push(/\bhref\s*=\s*["']?([^"'\s]+)/i.exec(attributes)?.[1] ?? '')
      const address = isEnd ? links.pop() : undefined
      return `${address && !address.startsWith('#') ? ` (${address})` : before}${after}`
    },
  )
  // Whatever lies between two items or before the text of one, they follow each other.
  return changed
    .replace(/(?<!\s)\s*\uE003[\s\uE003]*(\uE002)?/g, (_, next?: string) => next ?? '\n\n')
    .replace(/(?:\uE002\s*)+/g, '\n- ')
}

function withoutMarkdown(text: string): string {
  const changed = withLinksInPlace(text)
    .replace(/!\[([^[\]\n]*)\]\([^()\n]*\)/g, '$1')
    .replace(
      /\[([^[\]\n]+)\]\(<?([^()\s<>]+)>?(?: +"[^"\n]*")?\)/g,
      (_, label: string, address: string) =>
        address.startsWith('#') ? label : `${label} (${address})`,
    )
    .replace(/<((?:https?:\/\/|mailto:)[^<>\s]+)>/g, '$1')
    .replace(/^ {0,3}(?:#{1,6} +|> ?)/gm, '')
    .replace(/^( *)[*+] +/gm, '$1- ')
    .replace(/^ *\|[ \t:|-]+\|[ \t]*\n/gm, '')
    .replace(/^ *\|(.+)\|[ \t]*$/gm, (_, cells: string) => tableRow(cells))
    .replace(/\*\*(?=\S)([^*\n]+)\*\*/g, '$1')
    .replace(/(?<![\w*])\*(?=\S)([^*\n]*[^*\s])\*(?![\w*])/g, '$1')
    .replace(/(?<!\w)_(?=[^\s_])([^_\n]*[^_\s])_(?!\w)/g, '$1')
    .replace(/\\([_<>#])/g, '$1')
  // An address that was its own label. Each word is looked at once, however many addresses it holds.
  return withoutEntities(changed).replace(
    /(?<![^\s()])([^\s()]+) \((https?:\/\/[^\s()]+)\)/g,
    (text, label: string, address: string) =>
      label.endsWith(address) || `${label}/`.endsWith(address) ? label : text,
  )
}

/** Without the spaces that line its cells up only in a font of equal letters. */
function tableRow(cells: string): string {
  const texts = cells.split('|').map((cell) => cell.trim())
  return texts.slice(0, texts.findLastIndex(Boolean) + 1).join(' | ')
}

/** Addresses may stand at the end: `[label][name]`, and there `[name]: address`. */
function withLinksInPlace(text: string): string {
  const addresses = new Map<string, string>()
  const rest = text.replace(
    /^ {0,3}\[([^[\]\n]+)\]:[ \t]+<?([^\s<>]+)>?.*$/gm,
    (_, name: string, address: string) => {
      addresses.set(name.toLowerCase(), address)
      return ''
    },
  )
  if (addresses.size === 0) return text
  return rest.replace(/\[([^[\]\n]+)\]\[([^[\]\n]*)\]/g, (link, label: string, name: string) => {
    const address = addresses.get((name || label).toLowerCase())
    return address === undefined ? link : `[${label}](${address})`
  })
}

const ENTITIES: Readonly<Record<string, string>> = {
  lt: '<',
  gt: '>',
  amp: '&',
  quot: '"',
  apos: "'",
  nbsp: ' ',
}

function withoutEntities(text: string): string {
  return text.replace(/&(?:#(\d{1,6})|([a-z]+));/g, (entity, code?: string, name = '') =>
    code === undefined ? (ENTITIES[name] ?? entity) : String.fromCodePoint(Number(code)),
  )
}
