/*
 * Follows bundles from building through their JSON text to parsing and the preview of an import.
 * The helpers make one complete document that each case changes in a few values, so a test shows
 * just what matters to it. Wrong files are made by altering the text of a valid bundle, which
 * leaves a single cause for each message. Nothing here calls a server.
 */
import { describe, expect, it } from 'vitest'
import type { CategoryPreview } from '../../../../contract/api/published.ts'
import { analyzeExportBundleImport } from './analyzeExportBundleImport.ts'
import { type ApiDocumentDetail, buildExportBundle } from './buildExportBundle.ts'
import { exportFileName } from './downloadExportBundle.ts'
import { parseExportBundle } from './parseExportBundle.ts'

/**
 * One shape does for parameters and headers, and for body fields once a few properties are added.
 * The ids start at 900 so that the round trip test can look for them in the text. The blanks
 * around the example value and the blank default are there for the trimming.
 */
const row = (sortOrder: number, keyName: string) => ({
  id: 900 + sortOrder,
  keyName,
  dataType: 'STRING',
  required: true,
  exampleValue: ' ORD-1 ',
  defaultValue: '  ',
  enumValues: '',
  description: '',
  valueExample: 'x',
  sortOrder,
})

/**
 * The given values are spread last and win over the defaults, including the category chain. An
 * empty path gives an empty chain, which makes the document uncategorized. The id of a category is
 * the code of its name's first character, so names that begin alike share an id at the same level.
 */
const detail = (categoryPath: string[], values: object = {}): ApiDocumentDetail => ({
  ...({
    id: 901,
    sortOrder: 0,
    title: '주문 조회',
    description: ' ',
    method: 'GET',
    endpoint: '/orders/{orderId}',
    status: 'PUBLISHED',
    ...inCategory(...categoryPath.map((name): [number, string] => [name.charCodeAt(0), name])),
    baseUrl: 'https://api.example.com',
    categoryHeaders: [row(0, 'X-Team')],
    pathParameters: [row(1, 'c'), row(0, 'b'), row(0, 'a')],
    queryParameters: [],
    headers: [],
    requestBodyFormat: 'NONE',
    requestBodyRaw: '',
    requestFields: [],
    responseBodyFormat: 'JSON',
    responseBodyRaw: '',
    responseFields: [
      {
        ...row(0, ''),
        fieldName: 'id',
        type: 'STRING',
        length: '20',
        depth: 0,
        section: 'RESPONSE',
      },
    ],
    errorResponses: [
      { statusCode: 404, title: '없음', description: '', sortOrder: 0, fields: [], bodyRaw: '' },
    ],
    publishedAt: '2026-04-01T00:00:00Z',
    versionNumber: 3,
  } as unknown as ApiDocumentDetail),
  ...values,
})

/**
 * The blank workspace name brings out the fallback, which the tests below expect as Quorvane.
 */
const build = (details: ApiDocumentDetail[], label = '주문', previews: CategoryPreview[] = []) =>
  buildExportBundle({
    sourceType: 'CATEGORY',
    workspaceName: ' ',
    label,
    categoryPath: [],
    details,
    previews,
  })

/** The chain that leads to a category: each as its id, which is its place too, and its name. */
const inCategory = (...chain: [id: number, name: string][]) => ({
  categoryPath: chain.map(([, name]) => name),
  categoryGuides: chain.map(([categoryId, categoryName]) => ({
    categoryId,
    categoryName,
    categoryPath: [],
    sortOrder: categoryId,
    guideContent: `<p>${categoryName}</p>`,
  })),
})

describe('an export', () => {
  // Three categories below Top share a name as readers see it, for the space after one Twin
  // doesn't count. Their ids are their places too, so 3, 4 and 5 become Twin, Twin (2) and Twin
  // (3), whatever the order of the documents. Top holds no document: its base URL comes from the
  // preview, and its guide from the chain, since the preview's own is blank.
  it('follows the order of the workspace, and keeps apart what readers know by one name', () => {
    const other = { baseUrl: 'https://other.example.com' }
    const bundle = build(
      [
        detail([], { title: 'loose' }),
        detail([], { title: 'last', sortOrder: 1, ...inCategory([1, 'Top'], [4, 'Twin']) }),
        detail([], { title: 'first', ...inCategory([1, 'Top'], [4, 'Twin']) }),
        detail([], { title: 'same', ...inCategory([1, 'Top'], [5, 'Twin ']) }),
        detail([], { title: 'other', ...other, ...inCategory([1, 'Top'], [3, 'Twin']) }),
        detail([], { title: 'below', ...other, ...inCategory([1, 'Top'], [3, 'Twin'], [6, 'A']) }),
      ],
      'Top',
      [{ baseUrl: 'https://top.example.com', categoryHeaders: [], ...inCategory([1, 'Top']) }].map(
        (preview) => ({ ...preview, guideContent: '' }),
      ),
    )
    // All six documents count, the loose one included.
    expect(bundle.source).toMatchObject({ workspaceName: 'Quorvane', documentCount: 6 })
    expect(
      bundle.categories.map(({ path, baseUrl, guideContent, documents }) => [
        path.join('/'),
        baseUrl,
        guideContent,
        documents.map(({ title }) => title).join(),
      ]),
    ).toEqual([
      ['Top', 'https://top.example.com', '<p>Top</p>', ''],
      ['Top/Twin', 'https://other.example.com', '<p>Twin</p>', 'other'],
      ['Top/Twin/A', 'https://other.example.com', '<p>A</p>', 'below'],
      ['Top/Twin (2)', 'https://api.example.com', '<p>Twin</p>', 'first,last'],
      ['Top/Twin (3)', 'https://api.example.com', '<p>Twin </p>', 'same'],
    ])
    expect(bundle.uncategorizedDocuments).toHaveLength(1)
  })

  it('sorts rows by place, then name, and writes blank texts as null', () => {
    // An empty path puts the document in the uncategorized list, where it is the only one.
    const [document] = build([detail([])]).uncategorizedDocuments
    expect(document?.pathParameters.map(({ keyName }) => keyName)).toEqual(['a', 'b', 'c'])
    expect(document?.pathParameters[0]).toMatchObject({ exampleValue: 'ORD-1', defaultValue: null })
    expect(document?.description).toBeNull()
  })

  // The slash inside a name must not split the path, which holds if paths stay arrays. The pattern
  // finds an id by its property name or by a value from 900 to 909. The body field called id
  // doesn't trip it, because there the word is a value with no colon after it.
  it('is read back as it was written, without any id', () => {
    const bundle = build([detail(['주문', '배송/출고']), detail([])])
    const text = JSON.stringify(bundle)
    expect(parseExportBundle(text)).toEqual(bundle)
    expect(text).not.toMatch(/"id":|:90\d/)
  })

  it.each([
    ['주문 / 배송: 조회?', 'quorvane-category-주문-배송-조회-20260401-0900.json'],
    [' //?? ', 'quorvane-category-export-20260401-0900.json'],
  ])('labelled %j has the file name %s', (label, name) => {
    // The building takes the present time, so it is replaced to give a fixed file name. Midnight
    // in UTC has to appear as 0900.
    const bundle = { ...build([], label), exportedAt: '2026-04-01T00:00:00.000Z' }
    expect(exportFileName(bundle)).toBe(name)
  })
})

describe('a file', () => {
  // The replacements below rely on the compact form of JSON.stringify, with no space after a
  // colon.
  const text = JSON.stringify(build([detail(['주문'])]))
  // Copies the valid document from the category, changes it and makes it the sole uncategorized
  // one. The untouched copy stays in its category, so an error can only come from the changed
  // values.
  const withDocument = (values: object) =>
    JSON.stringify({
      ...JSON.parse(text),
      uncategorizedDocuments: [{ ...JSON.parse(text).categories[0].documents[0], ...values }],
    })
  // Leaves out the optional texts, which a file may do: the last test of this group reads it
  // without an error.
  const parameter = { keyName: 'a', dataType: 'uuid', required: true, sortOrder: 0 }

  // A replacement with a text changes the first match only. The pattern for the categories runs to
  // the end, as compact JSON has no line breaks, and so the new text has to close the object
  // itself. If a replacement stopped matching, the bundle would stay valid and its case would fail
  // for want of an error.
  it.each([
    ['{', 'Quorvane JSON을 읽지 못했습니다. 올바른 JSON 파일인지 확인해 주세요.'],
    ['[]', 'Quorvane JSON 형식이 아닙니다.'],
    ['{}', 'Quorvane 공유함 JSON 형식이 아닙니다. 공유함에서 내보낸 파일을 사용해 주세요.'],
    [text.replace('"version":1', '"version":"1"'), '지원하지 않는 Quorvane JSON 버전입니다.'],
    [text.replace('"CATEGORY"', '"ALL"'), '지원하지 않는 Quorvane 원본 타입입니다.'],
    [text.replace('"label":"주문"', '"label":5'), '내보내기 이름 정보를 읽지 못했습니다.'],
    [text.replace('"path":["주문"]', '"path":[1]'), 'path 경로 정보를 읽지 못했습니다.'],
    [
      text.replace(/"categories":.*/, '"categories":[],"uncategorizedDocuments":[]}'),
      '가져올 문서가 없습니다.',
    ],
    [withDocument({ method: 'get' }), '지원하지 않는 HTTP 메서드입니다.'],
    [withDocument({ description: 5 }), 'description 값을 읽지 못했습니다.'],
    [withDocument({ headers: null }), 'headers 목록을 읽지 못했습니다.'],
    [withDocument({ queryParameters: ['a'] }), '파라미터 정보를 읽지 못했습니다.'],
    [
      withDocument({ queryParameters: [{ ...parameter, required: 'true' }] }),
      'required 값을 읽지 못했습니다.',
    ],
  ])('that is wrong says so (%#)', (wrong, message) => {
    // A message given as text has to be contained in the error's message, not equal to it.
    expect(() => parseExportBundle(wrong)).toThrow(message)
  })

  it('may name parameter types that the application does not know', () => {
    const bundle = parseExportBundle(withDocument({ queryParameters: [parameter] }))
    expect(bundle.uncategorizedDocuments[0]?.queryParameters[0]?.dataType).toBe('uuid')
  })
})

describe('the preview of an import', () => {
  const category = (id: number, name: string, parentId: number | null) => ({
    id,
    name,
    parentId,
    sortOrder: 0,
  })

  // The category written with a space at its end is matched to the existing one without it. The
  // existing 배송 lies under parent 9, which isn't in the list, so it doesn't count as the one below
  // 주문. Two documents match the existing endpoint in spite of its spaces, and the two new ones
  // don't count against each other.
  it('tells what is there already', () => {
    const bundle = build([
      detail(['주문', '배송']),
      detail(['주문 ']),
      detail([], { endpoint: '/new' }),
      detail([], { endpoint: '/new' }),
    ])
    const preview = analyzeExportBundleImport(bundle, {
      existingDocuments: [
        { method: 'GET', endpoint: ' /orders/{orderId} ' },
        { method: null, endpoint: null },
      ],
      existingCategories: [category(2, '배송', 9), category(1, '주문', null)],
    })
    expect(preview).toMatchObject({
      documentTitle: 'Quorvane · 주문',
      serverUrl: 'https://api.example.com',
      totalOperationCount: 4,
      duplicateOperationCount: 2,
      warnings: [
        '이미 있는 카테고리 1개는 재사용하고 현재 설정을 유지합니다.',
        '카테고리 없이 내보낸 문서 2건은 미분류 카테고리로 가져옵니다.',
      ],
    })
    // The two spaces before the slash are the name's own and the separator's: the preview shows
    // names untrimmed.
    expect(preview.categories.map(({ name, description }) => [name, description])).toEqual([
      ['주문 ', '기본 URL 포함 · 가이드 포함 · 기존 카테고리 재사용'],
      ['주문  / 배송', '기본 URL 포함 · 가이드 포함'],
    ])
  })

  // Half an emoji is a lone surrogate, on which encodeURIComponent throws, so a path key made that
  // way would fail here. The single warning shows that the name is still found among the existing
  // categories.
  it('names no server when the categories have several, and takes names that hold half an emoji', () => {
    const bundle = build([detail(['a']), detail(['\ud83d'], { baseUrl: 'https://b.example.com' })])
    const destination = { existingDocuments: [], existingCategories: [category(1, '\ud83d', null)] }
    expect(analyzeExportBundleImport(bundle, destination)).toMatchObject({
      serverUrl: null,
      warnings: [expect.stringContaining('1개')],
    })
  })
})
