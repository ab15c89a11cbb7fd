import type { CategoryDetail } from '../../contract/api/categories.ts'
import type { CategoryDraftBody } from '../../contract/api/drafts.ts'
import { guideHtmlToStore } from './guide/guideHtml.ts'
import { trimBaseUrl } from './request/requestUrl.ts'
import { type HeaderEditRow, toHeaderEditRows, toHeaderPayload } from './rows.ts'

/** What a category itself says while it is being edited; nothing of it is inherited. */
export interface CategoryForm {
  readonly name: string
  /** Blank to inherit. */
  readonly baseUrl: string
  readonly headers: readonly HeaderEditRow[]
  readonly guideContent: string
}

export const EMPTY_CATEGORY_FORM: CategoryForm = {
  name: '',
  baseUrl: '',
  headers: [],
  guideContent: '',
}

/** The form of a category or of a draft of one. */
export function toCategoryForm(
  detail: Pick<CategoryDetail, 'name' | 'baseUrl' | 'headers' | 'guideContent'>,
): CategoryForm {
  return {
    name: detail.name,
    baseUrl: detail.baseUrl ?? '',
    headers: toHeaderEditRows(detail.headers),
    guideContent: detail.guideContent,
  }
}

/** The content that a save would store. Equal bodies mean that there is nothing to save. */
export function buildCategoryBody(form: CategoryForm): CategoryDraftBody {
  return {
    name: form.name.trim(),
    baseUrl: trimBaseUrl(form.baseUrl),
    headers: toHeaderPayload(form.headers),
    guideContent: guideHtmlToStore(form.guideContent),
  }
}
