import { isOvertaken } from '../../core/http/isOvertaken.ts'
import { readStored } from './kinds.ts'
import type { Page, Turn } from './page.ts'
import type { Forms, Kind, OpenedOf, Records } from './pageState.ts'
import { takeStored } from './refresh.ts'

/** The server's own sentence advises to refresh, which would cost what is typed. */
export const OVERTAKEN =
  '다른 곳에서 먼저 변경되었습니다. 여기 쓴 내용은 저장되지 않았으니 복사해 두고 다시 열어 주세요.'

/**
 * What a save starts from. Earlier saves that nobody answered may have been stored all the same, so
 * it is asked first.
 */
export async function findBase<K extends Kind>(
  page: Page,
  turn: Turn,
  open: OpenedOf<K>,
): Promise<OpenedOf<K>> {
  if (open.sent.length === 0) return open
  const target = { kind: open.kind, id: open.record.id }
  const stored = await readStored<K>(page.workspace.id, target)
  turn.changeOpen(open.kind, (now) => takeStored(now, stored))
  return takeStored(open, stored)
}

/** Moves the open thing on with the answer to a form that was just sent. What is typed meanwhile stays. */
export async function followSave<K extends Kind>(
  turn: Turn,
  kind: K,
  formOf: (saved: Forms[K]) => Forms[K],
  answer: Promise<Records[K]>,
): Promise<Records[K]> {
  turn.changeOpen(kind, (now) => ({ ...now, sent: [...now.sent, formOf(now.saved)] }))
  const record = await answer.catch((error: unknown) => {
    throw isOvertaken(error) ? new Error(OVERTAKEN) : error
  })
  turn.changeOpen(kind, (now) => ({ ...now, record, saved: formOf(now.saved), sent: [] }))
  return record
}
