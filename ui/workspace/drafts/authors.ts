import type { CategoryDraft, DocumentDraft } from '../../../contract/api/drafts.ts'
import { translate } from '../../core/language/translate.ts'

type Written = Pick<DocumentDraft | CategoryDraft, 'actorName' | 'savedBy'>

/** Whose draft it is, unless it is the user's own. */
export function colleagueOf({ actorName }: Pick<Written, 'actorName'>, username: string) {
  return actorName === username ? null : actorName
}

/** Which colleagues wrote what stands in the draft. */
export function bylineOf(draft: Written, username: string): string {
  const { savedBy } = draft
  const saver =
    savedBy !== null && savedBy !== username && translate('마지막 저장: {0}', { 0: savedBy })
  return [colleagueOf(draft, username), saver].filter(Boolean).join(' · ')
}
