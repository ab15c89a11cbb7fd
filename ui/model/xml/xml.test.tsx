import { readFileSync } from 'node:fs'
import fc from 'fast-check'
import { describe, expect, it } from 'vitest'
import { bodyPreview } from '../request/bodyPreview.ts'
import {
  addXmlAttribute,
  appendXmlChild,
  moveXmlNode,
  removeXmlNode,
  updateXmlAttribute,
  updateXmlNode,
} from './edit.ts'
import { flattenXmlNodeRows } from './nodeRows.ts'
import { parseXmlNodes } from './parse.ts'
import { printDocumentedXml } from './print.ts'
import { parseXmlNodesOrEmpty, storedXmlText } from './storedXml.ts'
import {
  createXmlAttribute,
  createXmlCdata,
  createXmlElement,
  createXmlNamespace,
  createXmlText,
  type XmlElement,
  type XmlNode,
} from './xmlNode.ts'

const exampleOf = (nodes: readonly XmlNode[]) => bodyPreview('XML', storedXmlText(nodes), []).pretty

const element = (name: string, parts: Partial<XmlElement> = {}): XmlElement => ({
  ...createXmlElement(name),
  ...parts,
})

describe('editing', () => {
  const text = createXmlText('a')
  const attribute = { ...createXmlAttribute(), name: 'b' }
  const inner = element('c', { children: [text], attributes: [attribute] })
  const other = element('d')
  const tree: readonly XmlNode[] = [element('e', { children: [inner, other] })]
  const print = (nodes: readonly XmlNode[]) => exampleOf(nodes).replace(/\n */g, '')

  it.each([
    [
      'a node',
      updateXmlNode(tree, text.id, () => createXmlCdata('f')),
      '<e><c b=""><![CDATA[f]]></c><d /></e>',
    ],
    ['children', appendXmlChild(tree, other.id, text), '<e><c b="">a</c><d>a</d></e>'],
    ['attributes', addXmlAttribute(tree, other.id, attribute), '<e><c b="">a</c><d b="" /></e>'],
    [
      'an attribute',
      updateXmlAttribute(tree, inner.id, attribute.id, (old) => ({ ...old, value: 'g' })),
      '<e><c b="g">a</c><d /></e>',
    ],
    ['the order up', moveXmlNode(tree, other.id, 'up'), '<e><d /><c b="">a</c></e>'],
    ['the order down', moveXmlNode(tree, inner.id, 'down'), '<e><d /><c b="">a</c></e>'],
    ['the number of nodes', removeXmlNode(tree, inner.id), '<e><d /></e>'],
  ])('changes %s', (_, edited, printed) => {
    expect(print(edited)).toBe(printed)
    expect(print(tree)).toBe('<e><c b="">a</c><d /></e>')
  })

  it.each([
    ['there is no such node', removeXmlNode(tree, 'x')],
    ['the first one goes up', moveXmlNode(tree, inner.id, 'up')],
    ['the last one goes down', moveXmlNode(tree, other.id, 'down')],
    ['a text gets a child', appendXmlChild(tree, text.id, other)],
    ['there is no such attribute', updateXmlAttribute(tree, inner.id, 'x', () => attribute)],
    ['the node stays as it is', updateXmlNode(tree, text.id, (node) => node)],
  ])('gives the same tree when %s', (_, edited) => {
    expect(edited).toBe(tree)
  })
})

describe('printing', () => {
  it('writes one line for a text, several for mixed content, and nothing for blanks', () => {
    const tree = element('', {
      nsPrefix: 's',
      namespaces: [
        createXmlNamespace(),
        { ...createXmlNamespace(), uri: 'urn:a' },
        { ...createXmlNamespace(), prefix: 's', uri: 'urn:"b"' },
      ],
      attributes: [
        { ...createXmlAttribute(), value: '1' },
        { ...createXmlAttribute(), name: 'attribute', value: "<'&\n>" },
        createXmlAttribute(),
      ],
      children: [
        element('a', { children: [createXmlText(' '), createXmlText('1 < "2"')] }),
        createXmlText('b'),
        element('c', { children: [createXmlText(' ')] }),
        element('d', { children: [createXmlCdata('<e> ]]>')] }),
      ],
    })
    expect(exampleOf([tree])).toBe(
      [
        '<s:node xmlns="urn:a" xmlns:s="urn:&quot;b&quot;" attribute2="1" attribute="&lt;&apos;&amp;&#10;&gt;">',
        '  <a>1 &lt; "2"</a>',
        '  b',
        '  <c />',
        '  <d><![CDATA[<e> ]]]]><![CDATA[>]]></d>',
        '</s:node>',
      ].join('\n'),
    )
  })
})

describe('reading', () => {
  it('tells namespaces, attributes, texts and CDATA apart and drops comments', () => {
    const [root] = parseXmlNodes(
      '<?xml version="1.0"?><p:a xmlns="urn:a" xmlns:p="urn:b" p:c="d"> <!-- e --> f<!-- g -->g <h/><![CDATA[ i ]]></p:a>',
    )
    expect(
      flattenXmlNodeRows(root ? [root] : []).map((row) => [row.depth, row.label, row.example]),
    ).toEqual([
      [0, 'p:a', 'fg'],
      [1, 'xmlns', 'urn:a'],
      [1, 'xmlns:p', 'urn:b'],
      [1, '@p:c', 'd'],
      [1, '#text', 'fg'],
      [1, 'h', '-'],
      [1, '#cdata', 'i'],
    ])
  })

  it('fails with the message of the parser, and a stored body opens empty instead', () => {
    expect(() => parseXmlNodes('<a><b></a>')).toThrow(/\w/)
    expect(parseXmlNodesOrEmpty('<a><b></a>')).toEqual([])
  })
})

describe('a stored body', () => {
  it('keeps everything of a real service, and its text after the first save', () => {
    const source = readFileSync('ui/model/xml/fixtures/weather.wsdl', 'utf8')
    const saved = storedXmlText(parseXmlNodesOrEmpty(source))
    const [before, after] = [source, saved].map((text) => {
      const all = [...new DOMParser().parseFromString(text, 'text/xml').querySelectorAll('*')]
      return all.map((node) => [
        node.nodeName,
        ...Array.from(node.attributes, ({ name, value }) => `${name}=${value}`).sort(),
        node.children.length || node.textContent?.trim(),
      ])
    })
    expect(after).toEqual(before)
    expect(storedXmlText(parseXmlNodesOrEmpty(saved))).toBe(saved)
  })

  it.each([
    ['several roots', '<a />\n<b />'],
    ['prefixes without a declaration', '<soap:Body>\n  <m:a m:b="c" />\n</soap:Body>'],
    ['an element without the namespace around it', '<a xmlns="urn:a">\n  <b xmlns="" />\n</a>'],
    ['a text between elements', '<a>\n  b\n  <c />\n    d \n</a>'],
    ['text that nobody can read, until its tree is edited', '<a>&nbsp;</b>'],
  ])('keeps %s', (_, text) => {
    expect(storedXmlText(parseXmlNodesOrEmpty(text))).toBe(text)
  })

  it('gives way to the tree that replaces it', () => {
    const unreadable = parseXmlNodesOrEmpty('<a>')
    const edited = [...unreadable, element('b')]
    expect(storedXmlText(edited)).toBe('<b />')
    expect(storedXmlText(removeXmlNode(edited, edited[0]?.id ?? ''))).toBe('')
    expect(storedXmlText(parseXmlNodesOrEmpty('{"a": 1}'))).toBe('')
  })

  it('drops the indentation of another author around a text', () => {
    const [root] = parseXmlNodesOrEmpty('<a>\n\t\t\tb\n\t\t\tc\n\t\t\t<d/></a>')
    expect(root).toMatchObject({ children: [{ value: 'b\n\t\t\tc' }, { name: 'd' }] })
  })
})

describe('descriptions and flags', () => {
  const tree = [
    element('order--line', {
      nsPrefix: 'm',
      description: ' a --> <b> R&D &lt;\nc- ',
      required: true,
      repeatable: true,
      namespaces: [{ ...createXmlNamespace(), prefix: 'm', uri: 'urn:m', description: '주문' }],
      attributes: [{ ...createXmlAttribute(), name: 'id', value: '1', required: true }],
      children: [
        element('a', { children: [{ ...createXmlText('1'), description: 'How many' }] }),
        createXmlText('b'),
        element('c', { repeatable: true }),
        { ...createXmlCdata('<!-- The text: d -->'), description: 'is required: e' },
      ],
    }),
  ]
  const stored = [
    '<!-- The element m:order-&#45;line is required and repeatable: a -&#45;&gt; &lt;b&gt; R&D &amp;lt;&#10;c- -->',
    '<!-- The namespace xmlns:m: 주문 -->',
    '<!-- The attribute id is required -->',
    '<m:order--line xmlns:m="urn:m" id="1">',
    '  <a><!-- The text: How many -->1</a>',
    '  b',
    '  <!-- The element c is repeatable -->',
    '  <c />',
    '  <!-- The CDATA section: is required: e --><![CDATA[<!-- The text: d -->]]>',
    '</m:order--line>',
  ].join('\n')
  const rows = (nodes: readonly XmlNode[]) =>
    flattenXmlNodeRows(nodes).map((row) => ({ ...row, id: '' }))

  it('are stored as comments and read back, also from a pasted text', () => {
    expect(storedXmlText(tree)).toBe(stored)
    expect(rows(parseXmlNodesOrEmpty(stored))).toEqual(rows(tree))
    expect(rows(parseXmlNodes(stored))).toEqual(rows(tree))
  })

  it('are no part of the example', () => {
    expect(bodyPreview('XML', stored, []).pretty.split('\n')).toEqual([
      '<m:order--line xmlns:m="urn:m" id="1">',
      '  <a>1</a>',
      '  b',
      '  <c />',
      '  <![CDATA[<!-- The text: d -->]]>',
      '</m:order--line>',
    ])
  })

  it('are not counted as prefixes of a body that declares none', () => {
    const children = Array.from({ length: 300 }, (_, n) => element(`a${n}`, { description: 'b' }))
    const text = storedXmlText([element('c', { nsPrefix: 'd', children })])
    expect(parseXmlNodesOrEmpty(text)).toHaveLength(1)
  })
})

const anyText = fc.oneof(
  fc.string({ maxLength: 8, unit: 'binary' }),
  fc.constantFrom(' a ', ']]>', '&amp;', 'a\nb', '\r', 'xmlns', 'xml', 'a:b', ':', '1', '\ud800'),
)
const description = fc.oneof(anyText, fc.constantFrom('', '---', '-->', '&#45;', ' is required'))
const required = fc.boolean()
const anyTree = fc.letrec<{ node: XmlNode }>((tie) => ({
  node: fc.oneof(
    { maxDepth: 4 },
    fc.record({ value: anyText, description }).map((part) => ({ ...createXmlText(), ...part })),
    fc.record({ value: anyText, description }).map((part) => ({ ...createXmlCdata(), ...part })),
    fc
      .record({
        name: anyText,
        nsPrefix: anyText,
        description,
        required,
        namespaces: fc.array(
          fc
            .record({ prefix: anyText, uri: anyText, description })
            .map((part) => ({ ...createXmlNamespace(), ...part })),
          { maxLength: 2 },
        ),
        attributes: fc.array(
          fc
            .record({ name: anyText, nsPrefix: anyText, value: anyText, description, required })
            .map((part) => ({ ...createXmlAttribute(), ...part })),
          { maxLength: 3 },
        ),
        children: fc.array(tie('node'), { maxLength: 4 }),
      })
      .map((parts) => element('', parts)),
  ),
})).node

it('prints every tree so that it can be read again and prints the same', () => {
  fc.assert(
    fc.property(fc.array(anyTree, { maxLength: 3 }), (tree) => {
      for (const text of [exampleOf(tree), storedXmlText(tree)]) {
        // A text that could not be read would come back from `storedXmlText` as it is.
        expect(printDocumentedXml(parseXmlNodesOrEmpty(text))).toBe(text)
      }
    }),
    { numRuns: 300, seed: 1 },
  )
})
