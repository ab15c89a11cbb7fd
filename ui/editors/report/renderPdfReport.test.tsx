import { describe, expect, it } from 'vitest'
import type { BodyFieldRow } from '../../../contract/api/rows.ts'
import { setAppLanguage } from '../../core/language/languageStore.ts'
import { parseXmlNodesOrEmpty, storedXmlText } from '../../model/xml/storedXml.ts'
import { aPublishedDocument } from '../published/testing.ts'
import { EVERY_KIND, sampleReport } from '../sheet/sampleReport.ts'
import { exportDocumentsPdf } from './exportDocumentsPdf.ts'
import type { PdfBranding } from './request.ts'
import { aRequest, layOut, misplacedTexts, textDrawingsOn, textsOn } from './testing.ts'

const LOGO = { width: 300, height: 100 }
const NO_BRANDING: PdfBranding = { name: null, logoDataUrl: null, hideQuorvaneBranding: false }

function aField(values: Partial<BodyFieldRow>): BodyFieldRow {
  const texts = { exampleValue: '', defaultValue: '', enumValues: '', description: '', length: '' }
  const place = { id: 1, section: 'REQUEST', depth: 0, sortOrder: 0 } as const
  return { fieldName: 'name', type: 'STRING', required: true, ...texts, ...place, ...values }
}

/** The pages after cover and contents. */
function pagesOf(values: Parameters<typeof aPublishedDocument>[1]) {
  return layOut(aRequest([aPublishedDocument(1, values)])).pages.slice(2)
}

it('refuses without documents, and where nothing can be drawn', async () => {
  await expect(exportDocumentsPdf(aRequest([]))).rejects.toThrow('PDF로 내보낼 문서가 없습니다.')
  await expect(exportDocumentsPdf(aRequest([aPublishedDocument(1)]))).rejects.toThrow(
    '브라우저 환경에서만 PDF를 만들 수 있습니다.',
  )
})

describe('a report of 120 documents in five categories', () => {
  const report = layOut(sampleReport(EVERY_KIND, 120))

  it('names in its contents the page on which each begins', () => {
    const starts = report.pages.flatMap((page, index) =>
      textsOn(page).some((text) => /^DOCUMENT \d+ \/ 120$/.test(text)) ? [`p.${index + 1}`] : [],
    )
    expect(starts).toHaveLength(120)
    expect(textsOn(...report.pages).filter((text) => /^p\.\d/.test(text))).toEqual(starts)
    expect(report.pages.map((page) => textsOn(page).at(-1))).toEqual(
      report.pages.map((_, index) => String(index + 1)),
    )
  })

  it('ends no page with a title or the head of a table', () => {
    const lastOfPages = report.pages.map((page) =>
      textDrawingsOn(page).findLast(({ y }) => y < report.format.height - 64),
    )
    expect(report.pages.length).toBeGreaterThan(200)
    expect(
      lastOfPages.filter((text) => text && text.style.weight >= 850 && text.style.size > 20),
    ).toEqual([])
  })
})

it.each([
  ['ko', EVERY_KIND],
  ['en', EVERY_KIND],
  ['ko', ['interface']],
  ['en', ['interface']],
] as const)('keeps every text in its place: %s, %j', async (language, samples) => {
  await setAppLanguage(language)
  const long = '아주 긴 이름을 가진 파트너 연동 플랫폼 '.repeat(4)
  const categoryPath = Array.from({ length: 8 }, () => '정산과 대사 Settlements')
  const plain = sampleReport([...samples])
  const crowded = {
    ...plain,
    label: long,
    categoryPath,
    details: plain.details.map((detail) => ({ ...detail, title: long, categoryPath })),
    branding: { ...NO_BRANDING, name: long, logoDataUrl: 'data:image/png,' },
  }
  const reports = [layOut(plain), layOut(crowded, LOGO)]
  await setAppLanguage('ko')
  expect(reports.flatMap(misplacedTexts)).toEqual([])
})

it('breaks no type, method or short label, and builds English sentences around the name', async () => {
  await setAppLanguage('en')
  const requestFields = [aField({ type: 'BOOLEAN' })]
  const report = layOut(aRequest([aPublishedDocument(1, { method: 'DELETE', requestFields })]))
  await setAppLanguage('ko')
  const [cover, contents, page] = report.pages
  const count = (word: string) => textsOn(contents, page).filter((text) => text === word).length
  expect(['DELETE', 'BOOLEAN', 'Required'].map(count)).toEqual([2, 1, 2])
  expect(textsOn(cover).join('')).toMatch(/Quorvane lets you view API.*Created inquorvane/)
})

it.each([
  [['INTERFACE', 'INTERFACE'], 1754, 'PUBLISHED INTERFACE SPECIFICATION'],
  [['INTERFACE', 'API'], 1240, 'PUBLISHED DOCUMENT COLLECTION'],
  [['TEXT'], 1240, 'PUBLISHED DOCUMENT'],
  [['API'], 1240, 'PUBLISHED API SPECIFICATION'],
] as const)('gives %j pages of width %i', (types, width, kindLine) => {
  const details = types.map((documentType, id) => aPublishedDocument(id, { documentType }))
  const report = layOut(aRequest(details))
  expect(report.format.width).toBe(width)
  expect(textsOn(report.pages[0])).toContain(kindLine)
})

it.each([
  [{}, LOGO, { pictures: 1, shows: ['quor', 'Quor'] }],
  [{}, null, { pictures: 0, shows: ['QV', 'quor', 'Quor'] }],
  [{ name: ' Acme ' }, LOGO, { pictures: 0, shows: ['Acme', 'Powered by Quorvane', 'Quor'] }],
  [{ logoDataUrl: 'x' }, LOGO, { pictures: 2, shows: ['Shop', 'Powered by Quorvane', 'Quor'] }],
  [{ logoDataUrl: 'x' }, null, { pictures: 0, shows: ['Shop', 'Powered by Quorvane', 'Quor'] }],
  [{ hideQuorvaneBranding: true }, LOGO, { pictures: 0, shows: ['Shop'] }],
])('brands the cover for %j with the logo %j', (branding, logo, expected) => {
  const request = aRequest([aPublishedDocument(1)], { branding: { ...NO_BRANDING, ...branding } })
  const [cover] = layOut(request, logo).pages
  const signs = ['QV', 'quor', 'Acme', 'Shop', 'Powered by Quorvane', 'Quor']
  expect({
    pictures: cover?.drawings.filter(({ kind }) => kind === 'picture').length,
    shows: signs.filter((sign) => textsOn(cover).includes(sign)),
  }).toEqual(expected)
})

it('groups documents by category and prints each different guide once, before them', () => {
  const guide = (categoryId: number, guideContent: string) => ({
    categoryId,
    categoryName: 'Guided',
    categoryPath: [],
    sortOrder: 0,
    guideContent,
  })
  const root = guide(1, '<p>root</p>')
  const details = [
    { categoryPath: ['A'], categoryGuides: [root] },
    { categoryPath: ['A', 'B'], categoryGuides: [root, guide(2, '<p> </p>'), guide(3, 'below')] },
    { categoryPath: [] },
    { categoryPath: ['A'], categoryGuides: [root] },
    { categoryPath: ['C'], categoryGuides: [guide(1, '<p>edited</p>')] },
    { categoryPath: ['D'], guideContent: 'own' },
  ].map((values, id) => aPublishedDocument(id, { ...values, title: `#${id}` }))
  const [, contents, ...pages] = layOut(aRequest(details)).pages
  const order = textsOn(...pages).filter((text) => /^(?:#\d|root|below|edited|own)$/.test(text))
  expect(order.join(' ')).toBe('root #0 #3 below #1 #2 edited #4 own #5')
  expect(pages).toHaveLength(order.length)
  expect(textsOn(contents)).toEqual(expect.arrayContaining(['카테고리', 'A > B', '미분류']))
  expect(textsOn(layOut(aRequest(details.slice(0, 1))).pages[1])).not.toContain('카테고리')
})

describe('an API document', () => {
  it('has only the sections with content', () => {
    const titles = pagesOf({
      description: 'Reads it.',
      requestBodyFormat: 'NONE',
      requestBodyRaw: 'x',
    })
      .flatMap(textDrawingsOn)
      .filter(({ style }) => style.size === 32)
    expect(titles.map(({ text }) => text)).toEqual(['설명'])
  })

  it('marks a description that is cut, and keeps the length beside three other values', () => {
    const values = { exampleValue: 'a', defaultValue: 'b', enumValues: 'a, b', length: '1' }
    const field = aField({ ...values, description: '漢字✅ '.repeat(50) })
    const texts = textsOn(...pagesOf({ requestFields: [field] }))
    expect(texts).toEqual(expect.arrayContaining(['예: a', '기본: b', 'Enum: a, b', '길이: 1']))
    expect(
      texts.filter((text) => text.startsWith('漢字✅')).map((line) => line.endsWith('…')),
    ).toEqual([false, false, false, false, false, true])
  })

  it('repeats the head of a table of 500 rows on each page and loses no row', () => {
    const names = Array.from({ length: 500 }, (_, index) => `f${index}`)
    const pages = pagesOf({ requestFields: names.map((fieldName) => aField({ fieldName })) })
    expect(textsOn(...pages).filter((text) => /^f\d/.test(text))).toEqual(names)
    expect(pages.filter((page) => !textsOn(page).includes('필드'))).toEqual([])
  })

  it('prints XML with its stored descriptions, and says where a long body is cut', () => {
    const nodes = parseXmlNodesOrEmpty('<fault>1</fault>')
    const bodyRaw = storedXmlText(nodes.map((node) => ({ ...node, description: 'note' })))
    const error = { id: 1, statusCode: null, title: '', description: '', sortOrder: 0, fields: [] }
    const texts = textsOn(
      ...pagesOf({
        requestBodyFormat: 'XML',
        requestBodyRaw: bodyRaw,
        responseBodyFormat: 'XML',
        responseBodyRaw: '<a>12</a>\n'.repeat(300),
        errorResponses: [{ ...error, bodyRaw }],
      }),
    )
    const count = (part: string) => texts.filter((text) => text.includes(part)).length
    expect(bodyRaw).toContain('note')
    expect(['note', '<fault>', '<a>12</a>', '…'].map(count)).toEqual([2, 2, 280, 2])
    expect(texts).toEqual(expect.arrayContaining(['요청 본문 · XML', 'ERROR · 오류 응답']))
  })
})

describe('an interface specification', () => {
  const names = Array.from({ length: 30 }, (_, index) => `f${index}`)
  const content = JSON.stringify({
    requestMappings: names.map((name) => ({ source: { name, length: '8', primaryKey: true } })),
    responseMappings: [{ target: { name: 'result' } }, { source: { name: 'unlisted' } }],
    requestSample: 'line\n'.repeat(60),
    responseSample: '',
  })

  it('fills its two columns independently, over as many pages as the longer needs', () => {
    const pages = pagesOf({ documentType: 'INTERFACE', content })
    const texts = textsOn(...pages)
    const notices = /^(?:\d+개 필드|result|unlisted|등록된 .*|이전 페이지.*|응답 헤더)$/
    expect(texts.filter((text) => /^f\d/.test(text))).toEqual(names)
    expect(texts.filter((text) => text === 'line')).toHaveLength(60)
    expect(texts).toContain('STRING · 길이 8 · 선택 · PK')
    expect([...new Set(texts.filter((text) => notices.test(text)))]).toEqual([
      '등록된 요청 헤더가 없습니다.',
      '30개 필드',
      '1개 필드',
      'result',
      '이전 페이지에서 필드 명세가 끝났습니다.',
      '등록된 샘플이 없습니다.',
      '이전 페이지에서 샘플이 끝났습니다.',
    ])
  })

  it('heads its further pages, and not those of the next document', () => {
    const requestFields = names.map((fieldName) => aField({ fieldName }))
    const details = [
      aPublishedDocument(1, { documentType: 'INTERFACE', content }),
      aPublishedDocument(2, { requestFields }),
    ]
    const marks = layOut(aRequest(details)).pages.map((page) => {
      const texts = textsOn(page)
      if (texts.some((text) => text.startsWith('DOCUMENT '))) return 'D'
      return texts.includes('인터페이스 명세 이어짐') ? 'c' : '-'
    })
    expect(marks.join('')).toMatch(/^--Dc+D-+$/)
  })
})
