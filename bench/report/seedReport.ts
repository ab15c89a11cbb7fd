/*
 * Fills a seeded workspace with copies of the sample report and publishes them through the running
 * backend. Categories and documents are written into the data folder inside one `changeFolder`
 * callback, which hands out only the document ids. The publish call names those ids, so it has to
 * come after that change. Before it is stored, each detail passes through `withOwnTexts`, which
 * makes its texts differ from those of the other documents.
 */
import { addCategory } from '../../backend/categories/rules.ts'
import { documentContent } from '../../backend/content/content.ts'
import { toStored } from '../../backend/content/stored.ts'
import { addDocument, addVersion } from '../../backend/documents/rules.ts'
import type { Id } from '../../contract/api/common.ts'
import type { PublishedDocumentDetail } from '../../contract/api/published.ts'
import type { Backend } from '../../e2e/support/backend.ts'
import { sampleReport } from '../../ui/editors/sheet/sampleReport.ts'
import { call } from '../backend/load.ts'
import { changeFolder, PASSWORD, seed } from '../backend/seed.ts'

export const TOP_CATEGORY = 'Partner API'
export const OTHER_CATEGORY = 'Others'
const MOST_TITLE_LENGTH = 150

/**
 * Publishes the sample report, with every kind of document, in a workspace, and `otherCount` such
 * documents beside it. Answers its user.
 */
export async function seedReport({ dataFolder, url }: Backend, count: number, otherCount = 0) {
  const [workspace] = await seed(dataFolder, 1, 1, 0, 0)
  if (!workspace) throw new Error('Nothing was seeded')
  const sourceDocumentIds = await changeFolder(dataFolder, (change) => {
    // Keyed by name alone, without the parent: the first request for a name creates the category
    // with its guide, and later ones get the same id whatever parent or guide they pass.
    const categories = new Map<string, Id>()
    const category = (parent: Id | null, name: string, guideContent = '') => {
      const settings = { name, baseUrl: '', headers: [], guideContent }
      const id = categories.get(name) ?? addCategory(change, workspace.id, parent, settings)
      categories.set(name, id)
      return id
    }
    const add = (detail: PublishedDocumentDetail, categoryId: Id) => {
      const stored = toStored(withOwnTexts(detail))
      const documentId = addDocument(change, workspace.id, categoryId, stored)
      addVersion(change, documentId, stored, null)
      return documentId
    }
    const { details } = sampleReport(undefined, count + otherCount)
    return details.map((detail, index) => {
      // With a `count` of 3, the details at indexes 0 to 2 go below TOP_CATEGORY, each in the
      // category of its first guide, and those from 3 on go straight into OTHER_CATEGORY.
      if (index >= count) return add(detail, category(null, OTHER_CATEGORY))
      const { categoryName = '', guideContent } = detail.categoryGuides[0] ?? {}
      return add(detail, category(category(null, TOP_CATEGORY), categoryName, guideContent))
    })
  })
  await call(url, {
    method: 'POST',
    path: `/api/workspaces/${workspace.id}/shared-documents/publish-latest`,
    cookie: workspace.cookies[0] ?? '',
    body: { sourceDocumentIds },
  })
  return { username: workspace.usernames[0] ?? '', password: PASSWORD }
}

/** The layout remembers what it has measured, so copies would be cheaper than real documents. */
function withOwnTexts(detail: PublishedDocumentDetail) {
  // The replacer meets properties at any depth, so nested contents, titles and descriptions change
  // too, while empty strings stay empty.
  const own = JSON.stringify(detail, (name, value) => {
    if (typeof value !== 'string' || !value) return value
    if (name === 'content') return value.replaceAll('<p>', `<p>${detail.id} `)
    // Cut after the id is put in front, so that the id survives: with id 12, a title of 149
    // characters grows to 152 and loses its last two.
    if (name === 'title') return `${detail.id} ${value}`.slice(0, MOST_TITLE_LENGTH)
    return name === 'description' ? `${detail.id} ${value}` : value
  })
  return documentContent.parse(JSON.parse(own))
}
