import { expect, onTestFinished, test } from 'vitest'
import { categoryComparison } from '../content/categoryChanges.ts'
import { documentContent } from '../content/content.ts'
import { toStored } from '../content/stored.ts'
import { fullCategory, fullDocuments } from '../testing/fullContents.ts'
import { createTestServer } from '../testing/server.ts'
import { DERIVED } from './derived.ts'

const STORED_CATEGORY = 'keYcAFeSIBYP zoPOYbHwfS-O Yp_8I-1TfVzr 2RLKcfogdzx8'

// Nothing makes them anew by itself.
test('fingerprints and search texts are still those that databases hold', () => {
  const documents = Object.entries(fullDocuments).map(([kind, content]) => {
    const { fingerprint, searchText } = toStored(documentContent.parse(content))
    return [kind, { fingerprint, searchText: searchText.split('\f') }]
  })
  expect(
    Object.fromEntries(documents),
    'Add a reason to `derived.ts`, then renew the texts here with `npx vitest run derived -u`',
  ).toMatchInlineSnapshot(`
    {
      "json": {
        "fingerprint": "8mkkbFDA5iAU 5B1DrtVBJhDi v7nl2YGF71wn 8xUI25aaceDb YHu2Hd57Uc9B QhF-44FTo8W- hEDfA-ndgxxf Jocp6TLi7Pyc FPfkFcCRmwtM OlP90FpesFbZ",
        "searchText": [
          "주문 조회",
          "post /orders/{pathid}",
          "reads an order",
          "pathid path example path 설명 queryid query example query 설명 x-request request example request 설명 requestlist ["request"] request 설명 requestchild ["request"] request 설명 requestlast ["request"] request 설명",
          "responselist ["response"] response 설명 responsechild ["response"] response 설명 responselast ["response"] response 설명",
          "409 conflict 이미 있습니다 failurelist ["failure"] failure 설명 failurechild ["failure"] failure 설명 failurelast ["failure"] failure 설명",
        ],
      },
      "specification": {
        "fingerprint": "mY2gKmwQGove zlAQHRXT5Ez6 aFZ_7ev2lVwl l9Fw4VUO7kr8 l9Fw4VUO7kr8 l9Fw4VUO7kr8 1AMcTbGXHUzM 1AMcTbGXHUzM l9Fw4VUO7kr8 66Nc8QJmfF-h",
        "searchText": [
          "주문 연동",
          "",
          "orders for the erp erp ",
          "",
          "",
          "",
        ],
      },
      "text": {
        "fingerprint": "wh3pSe6P8w6p SLPKeq1boCp1 aFZ_7ev2lVwl l9Fw4VUO7kr8 l9Fw4VUO7kr8 l9Fw4VUO7kr8 1AMcTbGXHUzM 1AMcTbGXHUzM l9Fw4VUO7kr8 _eKsfKZPnVRh",
        "searchText": [
          "시작하기",
          "",
          "how to begin 첫 호출 a & b ",
          "",
          "",
          "",
        ],
      },
      "xml": {
        "fingerprint": "8mkkbFDA5iAU 5B1DrtVBJhDi v7nl2YGF71wn 8xUI25aaceDb YHu2Hd57Uc9B QhF-44FTo8W- RmdMDcmtg83I 7F0SfyuK5Vwb OMaV2PiJD2D6 OlP90FpesFbZ",
        "searchText": [
          "주문 조회",
          "post /orders/{pathid}",
          "reads an order",
          "pathid path example path 설명 queryid query example query 설명 x-request request example request 설명 <?xml version="1.0"?> <request> <!-- the element id is required --><id a='1'>request</id> </request>",
          "<?xml version="1.0"?> <response> <!-- the element id is required --><id a='1'>response</id> </response>",
          "409 conflict 이미 있습니다 <?xml version="1.0"?> <failure> <!-- the element id is required --><id a='1'>failure</id> </failure>",
        ],
      },
    }
  `)
  expect(
    categoryComparison.fingerprint(fullCategory),
    'Add the fingerprints of category drafts to `derived.ts`, then put the new one here.',
  ).toBe(STORED_CATEGORY)
})

test('fingerprints and search texts of an earlier kind become what a save would write', async () => {
  const server = createTestServer()
  onTestFinished(server.close)
  const anna = await server.person('anna')
  const team = `/api/workspaces/${await server.team({ [anna.id]: 'ADMIN' })}`
  const documents = `${team}/documents`
  const named = (title: string) => ({ document: { title, method: 'GET', endpoint: `/${title}` } })
  await anna.post(`${documents}?createInitialVersion=false`, named('unsaved'))
  const { body: document } = await anna.post(documents, named('first'))
  const { body: draft } = await anna.post(`/api/documents/${document.id}/drafts/start`)
  const saved = await anna.put(`/api/drafts/${draft.id}`, named('proposed').document)
  expect(saved.body.changedSections).toContain('문서 제목')
  // What a file said is a version of the imported document, and stands beside the one that was never saved.
  const paths = { '/unsaved': { get: { summary: 'unsaved' } }, '/imported': { get: {} } }
  const content = JSON.stringify({ openapi: '3.0.0', paths })
  await anna.post(documents.replace('documents', 'imports/openapi/commit'), { content })
  const addCategory = async (name: string) =>
    (await anna.post(`${team}/categories`, { name, parentId: null })).body.id
  const category = `${team}/categories/${await addCategory('moved')}`
  await anna.put(`${category}/move`, { parentId: await addCategory('outer'), targetIndex: 0 })
  await anna.put(`${category}/settings`, fullCategory)
  await anna.put(`${category}/guide`, fullCategory)
  const derived = () => server.database.reader.all`
    SELECT fingerprint, search_text FROM documents
    UNION ALL SELECT fingerprint, NULL FROM document_versions
    UNION ALL SELECT fingerprint, source_fingerprint FROM drafts
    UNION ALL SELECT fingerprint, version_id FROM import_bases
    UNION ALL SELECT fingerprint, version_number FROM category_versions`
  const written = derived()
  expect(written).toHaveLength(13)

  server.database.execute(`
    UPDATE documents SET fingerprint = 'old', search_text = 'old';
    UPDATE document_versions SET fingerprint = 'old';
    UPDATE drafts SET fingerprint = 'old', source_fingerprint = 'old';
    UPDATE import_bases SET fingerprint = 'old';
    UPDATE category_versions SET fingerprint = 'old'`)
  server.database.changeSchema((writer) => {
    for (const work of DERIVED.works) work(writer)
  })
  expect(derived()).toEqual(written)
})
