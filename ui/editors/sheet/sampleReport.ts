/*
 * Assembles a PDF export request from the sample documents. Each name becomes a published detail,
 * the list of them is repeated and cut to the wanted count, and each copy then gets its own id and
 * a category with a guide. `sampleDetail` makes two kinds here itself, 'interface' and 'awkward',
 * and leaves the other names to `publishSample`.
 */
import type { PublishedDocumentDetail } from '../../../contract/api/published.ts'
import { getCurrentAppLanguage } from '../../core/language/languageStore.ts'
import type { PdfExportRequest } from '../report/request.ts'
import { SAMPLE_RICH_TEXT } from './sampleGuideMarkup.ts'
import { sampleInterface } from './sampleInterface.ts'
import { publishSample } from './samplePublished.ts'

export const EVERY_KIND = ['api', 'guide', 'xml', 'interface', 'awkward', 'empty']

const CATEGORIES = ['Orders', 'Payments', 'Settlements', 'Partners', 'Products']
/** The guide of a category has no tables. */
const GUIDE = SAMPLE_RICH_TEXT.replace(/<table>.*/, '')

/** The named samples in turn, `count` of them, in up to five categories that each have a guide. */
export function sampleReport(names = EVERY_KIND, count = names.length): PdfExportRequest {
  const samples = names.map(sampleDetail)
  // Whole rounds first, then the cut: 14 documents from six names take three rounds, and the last
  // four of the 18 are dropped.
  const details = Array.from({ length: Math.ceil(count / names.length) }, () => samples)
    .flat()
    .slice(0, count)
    .map((detail, id) => {
      // One category for every four documents begun, up to five: 6 documents share two, and 40
      // share five. The remainder deals them out in turn, so neighbours in the list are in
      // different categories when there is more than one.
      const categoryId = id % Math.min(CATEGORIES.length, Math.ceil(count / 4))
      const categoryName = CATEGORIES[categoryId] ?? ''
      const categoryPath = ['Partner API', categoryName]
      const place = { categoryId, categoryName, categoryPath, sortOrder: categoryId }
      const guide = { ...place, guideContent: GUIDE }
      // The rounds repeat the same objects, all published with id 0, so each copy needs its place
      // as a new id.
      return { ...detail, id, categoryPath, categoryGuides: [guide] }
    })
  return {
    sourceType: 'CATEGORY',
    workspaceName: 'Hanbit Foods',
    label: 'Partner API',
    categoryPath: ['Partner API'],
    details,
  }
}

function sampleDetail(name: string): PublishedDocumentDetail {
  if (name === 'awkward') return awkward(publishSample('api', 0))
  if (name !== 'interface') return publishSample(name, 0)
  // Starts from the 'empty' sample, which brings the properties of a published document, and then
  // replaces what makes it an API document. The specification goes into `content` as JSON text.
  return {
    ...publishSample('empty', 0),
    documentType: 'INTERFACE',
    title: 'Orders to the warehouse',
    method: null,
    endpoint: null,
    content: sampleInterface(getCurrentAppLanguage(), 'current'),
  }
}

/** Everything in it is longer than its place. */
function awkward(api: PublishedDocumentDetail): PublishedDocumentDetail {
  // Mixes Chinese characters, Korean, an emoji and Latin letters, so that one line needs glyphs of
  // several scripts.
  const description = '漢字와 ✅를 포함한 설명은 partner systems must read to its end. '.repeat(5)
  const requestFields = api.requestFields.slice(0, 2).map((field) => ({
    ...field,
    type: 'BOOLEAN' as const,
    exampleValue: 'true',
    defaultValue: 'false',
    enumValues: 'true, false',
    length: '4~5',
    description,
  }))
  // The endpoint is 204 characters without a space, seventeen times twelve. The description
  // repeats its sentence fifteen times, while the parameter and response lists are empty.
  return {
    ...api,
    title: `${api.title} `.repeat(12),
    method: 'DELETE',
    endpoint: '/settlements'.repeat(17),
    description: description.repeat(3),
    pathParameters: [],
    queryParameters: [],
    headers: api.headers.slice(0, 1).map((header) => ({ ...header, description })),
    requestFields,
    responseFields: [],
    errorResponses: api.errorResponses.map((error) => ({
      ...error,
      title: description,
      description,
    })),
  }
}
