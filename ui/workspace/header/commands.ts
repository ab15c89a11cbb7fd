import { deleteOpenCategory, saveCategory } from '../operations/categories.ts'
import { deleteOpenDocument, saveDocument, setMode, startEditing } from '../operations/documents.ts'
import { removeDraft, saveDraft, startDraft, withdrawReviewRequest } from '../operations/drafts.ts'
import { sendToTestConsole } from '../operations/testConsole.ts'
import { openDialog, type Page } from '../page/page.ts'
import type { Operation } from '../page/pageState.ts'
import type { Command } from './headerActions.ts'

interface CommandRules {
  readonly run: (page: Page) => void | Promise<void>
  /** What the page is busy with while it runs. */
  readonly operation?: Operation
  /** It may be given while the page is busy. */
  readonly isHarmless?: boolean
}

export const COMMANDS: Readonly<Record<Command, CommandRules>> = {
  back: { run: (page) => setMode(page, 'view'), isHarmless: true },
  continue: { run: (page) => setMode(page, 'edit'), isHarmless: true },
  test: { run: sendToTestConsole, isHarmless: true },
  versions: { run: (page) => openDialog(page, { name: 'versions', versionId: null }) },
  edit: { run: startEditing, operation: 'start' },
  'save-document': { run: saveDocument, operation: 'save' },
  'save-category': { run: saveCategory, operation: 'save' },
  'delete-document': { run: deleteOpenDocument, operation: 'delete' },
  'delete-category': { run: deleteOpenCategory, operation: 'delete' },
  'start-draft': { run: startDraft, operation: 'start' },
  'save-draft': { run: saveDraft, operation: 'save' },
  'request-review': { run: (page) => openDialog(page, { name: 'review-request' }) },
  withdraw: { run: withdrawReviewRequest, operation: 'withdraw' },
  'delete-draft': { run: (page) => removeDraft(page, 'delete'), operation: 'delete' },
  'hide-draft': { run: (page) => removeDraft(page, 'hide'), operation: 'hide' },
}

export const BUSY_LABELS: Readonly<Record<Operation, string>> = {
  start: '여는 중...',
  save: '저장 중...',
  'request-review': '검토 요청 중...',
  withdraw: '취소 중...',
  delete: '삭제 중...',
  hide: '숨김 중...',
}
