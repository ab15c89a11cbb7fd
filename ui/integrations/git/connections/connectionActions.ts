import type { GitSyncConnection } from '../../../../contract/api/git.ts'
import {
  disconnectGitAutomation,
  renameGitAutomationCategory,
  syncGitAutomation,
} from '../../../core/api/git.ts'
import { confirmAction } from '../../../core/dialogs/decisionQueue.ts'
import { translate } from '../../../core/language/translate.ts'
import type { GitPage } from '../useGitPage.ts'
import { waitForGitSync } from '../waitForSync.ts'

/** Takes the branch's latest commit. True when that now waits for an analysis. */
export async function syncConnection(
  { workspaceId, summary, act, showNotice }: GitPage,
  { id, documentSource }: GitSyncConnection,
): Promise<boolean | undefined> {
  const submit = () => syncGitAutomation(workspaceId, id)
  return act({ kind: 'sync', id }, async (signal) => {
    if (documentSource === 'AI_CODE') {
      await submit()
      if (!signal.aborted) await summary.read()
      return true
    }
    const matches = (connection: GitSyncConnection) => connection.id === id
    await waitForGitSync({ workspaceId, matches, submit, readSummary: summary.read })
    showNotice(translate('문서 동기화를 완료했습니다.'))
    return false
  })
}

/** True when the category has its new name. */
export async function renameConnectionCategory(
  { workspaceId, summary, act, showNotice }: GitPage,
  { id }: GitSyncConnection,
  name: string,
  showFailure: (failure: unknown) => void,
): Promise<boolean | undefined> {
  const rename = async () => {
    const category = await renameGitAutomationCategory(workspaceId, id, name)
    summary.change((shown) => ({
      ...shown,
      connections: shown.connections.map((one) =>
        one.id === id ? { ...one, categoryId: category.id, categoryName: category.name } : one,
      ),
    }))
    showNotice(translate('카테고리 이름을 변경했습니다. 다음 동기화에서도 이 이름을 유지합니다.'))
    return true
  }
  return act({ kind: 'category', id }, rename, showFailure)
}

export async function disconnectConnection(
  { workspaceId, summary, act, showNotice }: GitPage,
  { id, repositoryPath, branchName }: GitSyncConnection,
): Promise<void> {
  const question = translate(
    '{0} / {1} 연결을 해제할까요?\n생성된 문서와 버전 이력은 유지됩니다.',
    { 0: repositoryPath, 1: branchName },
  )
  if (!(await confirmAction(question))) return
  await act({ kind: 'delete', id }, async () => {
    await disconnectGitAutomation(workspaceId, id)
    await summary.readQuietly()
    showNotice(translate('브랜치 연결을 해제했습니다.'))
  })
}
