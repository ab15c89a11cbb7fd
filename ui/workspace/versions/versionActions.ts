import type { CategoryDetail } from '../../../contract/api/categories.ts'
import type { Id } from '../../../contract/api/common.ts'
import type { DocumentDetail } from '../../../contract/api/documents.ts'
import { translate } from '../../core/language/translate.ts'
import { type Message, muted } from '../../core/message.ts'
import type { Numbered } from '../../editors/comparison/VersionFrame.tsx'
import { restoreVersion } from '../operations/restoring.ts'
import type { Page } from '../page/page.ts'
import type { Versions } from './useVersions.ts'

/** A button of a version dialog with its confirmation. The texts are translated. */
export interface VersionAction {
  readonly name: 'restore' | 'publish'
  readonly label: string
  readonly confirmLabel: string
  readonly busyLabel: string
  readonly isOffered: boolean
  /** Why the user may not, if that is so. */
  readonly obstacle: string | undefined
  readonly kicker: string
  /** The sentence of the confirmation, for the version's number. */
  readonly question: (versionNumber: number) => string
  readonly note: string
  /** Read when the confirmation opens. Its failure forbids nothing. */
  readonly impact?: { readonly read: () => Promise<Impact>; readonly failureText: string }
  /** Answers with what the dialog then says; with null it stays as it is. */
  readonly run: (version: Numbered, shown: Impact | null) => Promise<Message | null>
  readonly failureText: string
}

/** How far an action reaches. Its texts are translated when they are drawn. */
export interface Impact {
  readonly figures: readonly {
    readonly label: string
    /** With the placeholder for `count`. */
    readonly unit: string
    readonly count: number
  }[]
  /** Takes the place of the action's note. */
  readonly note?: string
  /** What the user agrees to replace; 0 for nothing. */
  readonly publishedVersionNumber?: number
}

interface Restoring {
  readonly page: Page
  readonly versions: Pick<Versions<Numbered, unknown>, 'latest' | 'selected'>
  readonly canRestore: boolean
  readonly call: (
    versionId: Id,
    expectedLatestVersionNumber: number | undefined,
  ) => Promise<DocumentDetail | CategoryDetail>
}

/** What restoring has in common for documents and categories. */
export function restoreAction({
  page,
  versions: { latest, selected },
  canRestore,
  call,
}: Restoring) {
  const isLatest = selected !== undefined && selected === latest
  return {
    name: 'restore',
    label: isLatest ? translate('현재 최신 버전') : translate('선택 버전 복원'),
    confirmLabel: translate('이 버전으로 복원'),
    busyLabel: translate('복원 중...'),
    isOffered: canRestore && !isLatest,
    obstacle: canRestore ? undefined : translate('워크스페이스 관리자만 할 수 있는 작업입니다.'),
    async run({ id, versionNumber }) {
      const done = muted(translate('v{0} 버전으로 복원했습니다.', { 0: versionNumber }))
      await restoreVersion(page, () => call(id, latest?.versionNumber), done)
      // Either the dialog is closed by now, or the user keeps the unsaved edits.
      return null
    },
  } satisfies Partial<VersionAction>
}
