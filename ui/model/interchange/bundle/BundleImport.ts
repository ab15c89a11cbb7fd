import type { DocumentSummary } from '../../../../contract/api/documents.ts'
import {
  createCategory,
  updateCategoryGuide,
  updateCategorySettings,
} from '../../../core/api/categories.ts'
import { createDocument } from '../../../core/api/documents.ts'
import { guideHtmlToStore } from '../../guide/guideHtml.ts'
import { type CategoryPlace, categoryPathIndex, categoryPathKey } from './categoryPaths.ts'
import type { ExportBundle, ExportCategory, ExportDocument } from './exportBundle.ts'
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
    for (const category of categories) await this.applySettings(category)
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
    await updateCategorySettings(workspaceId, id, {
      baseUrl: baseUrl ?? '',
      headers: headers.map(importHeaderRow),
    })
    await updateCategoryGuide(workspaceId, id, {
      guideContent: guideHtmlToStore(guideContent ?? ''),
    })
  }

  private async createDocuments(documents: readonly ExportDocument[], path: readonly string[]) {
    const categoryId = await this.ensureCategory(path)
    for (const document of documents) {
      const place = { categoryId, sortOrder: this.nextSortOrder }
      const { id } = await createDocument(
        this.destination.workspaceId,
        importDocumentPayload(document, place),
      )
      this.firstDocumentId ??= id
      this.nextSortOrder += 1
      this.createdDocumentCount += 1
    }
  }
}
