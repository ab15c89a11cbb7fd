import { act, render } from '@testing-library/react'
import { expect, it } from 'vitest'
import { SAMPLE_GUIDE } from '../../../backend/workspaces/sampleDocuments.ts'
import { CHECKLIST, START_GUIDE } from '../../../demo/story/guides.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { normalizeGuideHtml } from '../../model/guide/guideHtml.ts'
import { SAMPLE_BLOCKS } from '../sheet/sampleGuideMarkup.ts'
import { TEXT_BLOCK_PALETTE } from './blockKinds.ts'
import { toRuns, withStored } from './blockRuns.ts'
import { type BlockOf, createTextBlock, type TextBlock, type TextBlockKind } from './blocks.ts'
import { BlockForm } from './forms/BlockForm.tsx'
import { parseTextBlocks } from './readBlocks.ts'
import { textBlocksToHtml } from './writeBlocks.ts'

const block = <Kind extends TextBlockKind>(kind: Kind, fields: Partial<BlockOf<Kind>> = {}) =>
  ({ ...createTextBlock(kind), ...fields }) as TextBlock
const reopened = (...blocks: TextBlock[]) => parseTextBlocks(textBlocksToHtml(blocks))
const kindsOf = (body: string) =>
  parseTextBlocks(body)
    .map(({ type }) => type)
    .join(' ')
const fieldsOf = (blocks: readonly TextBlock[]) =>
  JSON.stringify(blocks, (name, value) => (name === 'id' || name === 'origin' ? undefined : value))

it('writes every kind normalised, and reads it back', () => {
  const blocks = TEXT_BLOCK_PALETTE.map(createTextBlock)
  const body = textBlocksToHtml(blocks)
  expect(normalizeGuideHtml(body, GUIDE_BODY)).toBe(body)
  expect(JSON.parse(fieldsOf(parseTextBlocks(body)))).toEqual(JSON.parse(fieldsOf(blocks)))
})

it('writes the stored form of every kind from the fields alone', () => {
  const blocks = parseTextBlocks(SAMPLE_BLOCKS).map((read) => ({ ...read, origin: undefined }))
  expect(textBlocksToHtml(blocks)).toBe(normalizeGuideHtml(SAMPLE_BLOCKS, GUIDE_BODY))
})

it.each([
  ['section summaryCards section steps callout codeUrl table', START_GUIDE],
  ['section summaryCards steps callout codeUrl table', CHECKLIST],
])('opens a guide of the demo as %s, and keeps what is not edited', (kinds, body) => {
  const added = block('section')
  expect(kindsOf(body)).toBe(kinds)
  expect(textBlocksToHtml([...parseTextBlocks(body), added])).toBe(body + textBlocksToHtml([added]))
})

const SECTION = '<section data-text-block="callout"></section>'

it.each([
  ['', ''],
  ['# Title\n- item', 'richText'],
  [`<p>a</p>${SECTION}<hr>`, 'richText callout richText'],
  [`${SECTION} <br> ${SECTION}`, 'callout callout'],
  ['<p>a</p><section data-text-block="other">b</section>', 'richText'],
])('reads %j as "%s"', (body, kinds) => {
  expect(kindsOf(body)).toBe(kinds)
})

it.each([
  [SAMPLE_GUIDE.content, SAMPLE_GUIDE.content],
  [`# a &amp; *b*${SECTION}`, '<p># a &amp; *b*</p>'],
])('keeps free text as it is', (body, html) => {
  expect(parseTextBlocks(body)[0]).toMatchObject({ type: 'richText', html })
})

it.each([
  [
    'callout',
    { title: '  ', description: '', detail: 'a\n\n- b <c>\r\nd' },
    { title: '', description: '', detail: 'a\n\n- b <c>\nd' },
  ],
  ['section', { title: '<b>"&amp;' }, { title: '<b>"&amp;' }],
  ['section', { description: 'a\nb' }, { description: 'a b' }],
  ['codeUrl', { code: '\n  a\n<b>\n' }, { code: '\n  a\n<b>\n' }],
  [
    'htmlMarkup',
    { html: `</div></section>${SECTION}<h4 onclick="a()">b</h4>` },
    { html: '<h3>b</h3>' },
  ],
  [
    'codeUrl',
    { linkUrl: 'a.example/b' },
    { linkLabel: 'a.example/b', linkUrl: 'https://a.example/b' },
  ],
  ['callout', { linkLabel: 'Kim', linkUrl: 'kim@a.example' }, { linkUrl: 'mailto:kim@a.example' }],
  ['callout', { linkLabel: 'a', linkUrl: 'javascript:alert(1)' }, { linkLabel: '', linkUrl: '' }],
] as const)('stores %s %j as %j', (kind, typed, stored) => {
  expect(reopened(block(kind, typed))).toMatchObject([stored])
})

it.each([
  ['callout', {}, 1],
  ['summaryCards', {}, 3],
  ['infoCards', {}, 2],
  ['steps', {}, 2],
  ['callout', { description: 'a' }, 0],
  ['htmlMarkup', { html: 'a' }, 0],
] as const)('selects only sample texts to be typed over: %s %j', (kind, fields, count) => {
  const { container } = render(<BlockForm block={block(kind, fields)} onChange={() => {}} />)
  const selected = [...container.querySelectorAll('textarea')].filter((area) => {
    area.setSelectionRange(0, 0)
    act(() => area.focus())
    return area.selectionEnd > 0
  })
  expect(selected).toHaveLength(count)
})

// Each letter is a title. The cards that stay are named by their former places.
it.each([
  ['ab_', 'a_b_', [0, null, 1, 2]],
  ['_b_', 'xb_', [null, 1, 2]],
  ['ab', 'bx', [1, null]],
  [`a${'b'.repeat(40)}c`, `ca${'b'.repeat(40)}`, [null, ...Array(41).keys()]],
])(
  'of the blocks "%s", those that stand in "%s" as before keep their cards',
  (before, now, kept) => {
    const blocksOf = (titles: string) => [...titles].map((title) => block('section', { title }))
    const runs = toRuns(blocksOf(before))
    const former = runs.flat()
    const stored = withStored(runs, blocksOf(now))
    expect(textBlocksToHtml(stored.flat())).toBe(textBlocksToHtml(blocksOf(now)))
    expect(stored.flat().map((card) => former.indexOf(card))).toEqual(
      kept.map((place) => place ?? -1),
    )
    // A card that changes its run is built anew.
    const runOf = (all: typeof runs, card: TextBlock) => all.findIndex((run) => run.includes(card))
    for (const card of stored.flat().filter((one) => former.includes(one))) {
      expect(runOf(stored, card)).toBe(runOf(runs, card))
    }
  },
)
