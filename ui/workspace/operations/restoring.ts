import type { CategoryDetail } from '../../../contract/api/categories.ts'
import type { DocumentDetail } from '../../../contract/api/documents.ts'
import type { Message } from '../../core/message.ts'
import { toOpened } from '../page/kinds.ts'
import type { Page } from '../page/page.ts'
import { reserveShowing } from '../page/show.ts'
import { mayDiscardEdits } from '../page/unsaved.ts'
import { listCategory } from './categories.ts'
import { listDocument } from './documents.ts'

/**
 * Restores a version of the open document or category, after the question about unsaved edits.
 * Its answer is shown with the message, which closes the dialog. A failure of the call is thrown.
 */
export async function restoreVersion(
  page: Page,
  restore: () => Promise<DocumentDetail | CategoryDetail>,
  message: Message,
): Promise<void> {
  if (!(await mayDiscardEdits(page))) return
  const showAnswer = reserveShowing(page)
  const record = await restore()
  if ('title' in record) {
    listDocument(page, record)
    await showAnswer(toOpened({ kind: 'document', record, category: null }), message)
  } else {
    listCategory(page, record)
    await showAnswer(toOpened({ kind: 'category', record, category: null }), message)
  }
  // Its neighbours may have moved with it.
  void page.lists.reload()
}
