import { GitBranch } from 'lucide-react'
import type { GitRepositoryAuthorization } from '../../../../contract/api/git.ts'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { BranchFields } from './BranchFields.tsx'
import { CategoryFields } from './CategoryFields.tsx'
import { SourceFields } from './SourceFields.tsx'
import type { PanelProps } from './useConnectForm.ts'

/** The second step: which branch, read how, into which category. */
export function SettingsStep({
  page,
  state,
  repository: { repositoryPath },
}: PanelProps & { readonly repository: GitRepositoryAuthorization }) {
  const t = useTranslator()
  return (
    <div className="git-setup">
      <div className="git-panel-body">
        <p className="git-setup-repository">
          <GitBranch />
          <span>{repositoryPath}</span>
          <Button
            kind="ghost"
            disabled={page.isLocked}
            onClick={() => state.change({ repository: null })}
          >
            {t('변경')}
          </Button>
        </p>
        <BranchFields page={page} state={state} />
      </div>
      <div className="git-panel-body">
        <SourceFields page={page} state={state} />
        <CategoryFields page={page} state={state} />
      </div>
    </div>
  )
}
