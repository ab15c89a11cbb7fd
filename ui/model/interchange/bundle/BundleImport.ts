import type { CategoryDetail } from '../../../../contract/api/categories.ts'
import type { DocumentSummary } from '../../../../contract/api/documents.ts'
import type { HeaderRow, HeaderRowBody } from '../../../../contract/api/rows.ts'
import {
  createCategory,
  getCategory,
  updateCategoryGuide,
  updateCategorySettings,
} from '../../../core/api/categories.ts'
import { createDocument } from '../../../core/api/documents.ts'
import { guideHtmlToStore } from '../../guide/guideHtml.ts'
import { type CategoryPlace, categoryPathIndex, categoryPathKey } from './categoryPaths.ts'
import {
  blankToNull,
  type ExportBundle,
  type ExportCategory,
  type ExportDocument,
  type ExportHeader,
} from './exportBundle.ts'
import { importDocumentPayload, importHeaderRow } from './importDocumentPayload.ts'

interface BundleDestination {
  readonly workspaceId: number
  readonly categories: readonly CategoryPlace[]
  readonly documents: readonly Pick<DocumentSummary, 'sortOrder'>[]
  /** The category for documents that were exported without one. */
  readonly uncategorizedName: string
}

/**
 * Writes a bundle into a workspace, one call after another. Categories that are there already keep
 * their settings. What was created before a failure stays, and the counts tell it.
 *
 * A bundle tells what is in force for each category and document. Only what their new place doesn't
 * give them becomes their own, or they would never follow a change further up.
 */
export class BundleImport {
  createdCategoryCount = 0
  createdDocumentCount = 0
  /** Categories of the bundle that were there already. */
  keptCategoryCount = 0
  firstDocumentId: number | null = null

  private readonly destination: BundleDestination
  private readonly categoryIds: Map<string, number>
  private readonly createdPaths = new Set<string>()
  private readonly inForce = new Map<number, Inheritance>()
  private nextSortOrder: number

  constructor(destination: BundleDestination) {
    this.destination = destination
    this.categoryIds = categoryPathIndex(destination.categories)
    this.nextSortOrder = destination.documents.reduce(
      (next, { sortOrder }) => Math.max(next, sortOrder + 1),
      0,
    )
  }

  async run({ categories, uncategorizedDocuments }: ExportBundle): Promise<void> {
    this.keptCategoryCount = categories.filter(({ path }) => this.hasCategory(path)).length
    for (const { path } of categories) await this.ensureCategory(path)
    const fromTheTop = categories.toSorted((a, b) => a.path.length - b.path.length)
    for (const category of fromTheTop) await this.applySettings(category)
    for (const { path, documents } of categories) await this.createDocuments(documents, path)
    if (uncategorizedDocuments.length === 0) return
    const path = [this.destination.uncategorizedName]
    if (this.hasCategory(path)) this.keptCategoryCount += 1
    await this.createDocuments(uncategorizedDocuments, path)
  }

  private hasCategory(path: readonly string[]): boolean {
    return this.categoryIds.has(categoryPathKey(path))
  }

  /** Gives the id of the category, which is created when it is missing; null for no path. */
  private async ensureCategory(path: readonly string[]): Promise<number | null> {
    const name = path.at(-1)
    if (name === undefined) return null
    const key = categoryPathKey(path)
    const known = this.categoryIds.get(key)
    if (known !== undefined) return known
    const parentId = await this.ensureCategory(path.slice(0, -1))
    const { id } = await createCategory(this.destination.workspaceId, { name, parentId })
    this.categoryIds.set(key, id)
    this.createdPaths.add(key)
    this.createdCategoryCount += 1
    return id
  }

  private async applySettings({ path, baseUrl, headers, guideContent }: ExportCategory) {
    const key = categoryPathKey(path)
    const id = this.categoryIds.get(key)
    if (id === undefined || !this.createdPaths.has(key)) return
    const { workspaceId } = this.destination
    const parentId = this.categoryIds.get(categoryPathKey(path.slice(0, -1))) ?? null
    const above = await this.givenBy(parentId)
    await updateCategorySettings(workspaceId, id, {
      baseUrl: baseUrl === above.effectiveBaseUrl ? '' : (baseUrl ?? ''),
      headers: ownHeaders(headers, above),
    })
    await updateCategoryGuide(workspaceId, id, {
      guideContent: guideHtmlToStore(guideContent ?? ''),
    })
  }

  private async createDocuments(documents: readonly ExportDocument[], path: readonly string[]) {
    if (documents.length === 0) return
    const categoryId = await this.ensureCategory(path)
    const above = await this.givenBy(categoryId)
    for (const document of documents) {
      const headers = ownHeaders(document.headers, above)
      const place = { categoryId, sortOrder: this.nextSortOrder, headers }
      const { id } = await createDocument(
        this.destination.workspaceId,
        importDocumentPayload(document, place),
      )
      this.firstDocumentId ??= id
      this.nextSortOrder += 1
      this.createdDocumentCount += 1
    }
  }

  /** What lies in the category inherits this. It is asked for when all above has its settings. */
  private async givenBy(categoryId: number | null): Promise<Inheritance> {
    if (categoryId === null) return NOTHING
    const known = this.inForce.get(categoryId)
    if (known) return known
    const category = await getCategory(this.destination.workspaceId, categoryId)
    this.inForce.set(categoryId, category)
    return category
  }
}

type Inheritance = Pick<CategoryDetail, 'effectiveBaseUrl' | 'effectiveHeaders'>

const NOTHING: Inheritance = { effectiveBaseUrl: null, effectiveHeaders: [] }

function ownHeaders(
  headers: readonly ExportHeader[],
  { effectiveHeaders }: Inheritance,
): readonly HeaderRowBody[] {
  const given = new Set(effectiveHeaders.map(headerKey))
  return headers.filter((row) => !given.has(headerKey(row))).map(importHeaderRow)
}

function headerKey({ keyName, valueExample, description }: ExportHeader | HeaderRow): string {
  return JSON.stringify([
    keyName.trim().toLowerCase(),
    blankToNull(valueExample),
    blankToNull(description),
  ])
}
