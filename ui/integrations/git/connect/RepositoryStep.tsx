import { GitBranch, Unlink2 } from 'lucide-react'
import type {
  GitAutomationSummary,
  GitRepositoryAuthorization,
} from '../../../../contract/api/git.ts'
import { revokeGitAuthorization } from '../../../core/api/git.ts'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { confirmAction } from '../../../core/dialogs/decisionQueue.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { AddressForm } from './AddressForm.tsx'
import { choiceOf } from './form.ts'
import type { PanelProps } from './useConnectForm.ts'

interface RepositoryStepProps extends PanelProps {
  readonly summary: GitAutomationSummary
  readonly onClose: () => void
}

/** The first step: authorise a repository, or take one that is authorised. */
export function RepositoryStep({ page, state, summary, onClose }: RepositoryStepProps) {
  const t = useTranslator()
  const { repositories } = summary
  const hosts = [summary.githubReady && 'GitHub', summary.bitbucketReady && 'Bitbucket']
    .filter(Boolean)
    .join(' · ')

  async function revoke({ id, repositoryPath }: GitRepositoryAuthorization): Promise<void> {
    const question = t('{0}의 Git 인증과 웹훅 연결을 해제할까요?', { 0: repositoryPath })
    if (!(await confirmAction(question))) return
    await page.act({ kind: 'revoke', id }, async () => {
      await revokeGitAuthorization(page.workspaceId, id)
      await page.summary.readQuietly()
      onClose()
      page.showNotice(t('Git 인증을 해제했습니다.'))
    })
  }

  return (
    <div className="git-panel-body">
      {hosts && <AddressForm page={page} state={state} hosts={hosts} />}
      {(repositories.length > 0 || !hosts) && (
        <div className="git-repositories">
          <h3>{t('인증한 저장소')}</h3>
          {repositories.length === 0 && <p className="git-help">{t('없음')}</p>}
          <ul>
            {repositories.map((repository) => (
              <li key={repository.id}>
                <button
                  type="button"
                  className="git-repository"
                  disabled={page.isLocked}
                  onClick={() => state.change(choiceOf(repository))}
                >
                  <GitBranch />
                  <span className="git-clipped">{repository.repositoryPath}</span>
                </button>
                <IconButton
                  icon={Unlink2}
                  label={t('{0} 인증 해제', { 0: repository.repositoryPath })}
                  title={t('인증 해제')}
                  busy={page.isRunning('revoke', repository.id)}
                  disabled={page.isLocked}
                  onClick={() => revoke(repository)}
                />
              </li>
            ))}
          </ul>
        </div>
      )}
    </div>
  )
}
