import { ArrowRight, Bot, FileCode, FolderGit2, GitBranch, Unlink2 } from 'lucide-react'
import type { RefObject } from 'react'
import type { GitSyncConnection } from '../../../../contract/api/git.ts'
import { Avatar } from '../../../core/components/Avatar.tsx'
import { Badge, type BadgeTone } from '../../../core/components/Badge.tsx'
import { Button } from '../../../core/components/Button.tsx'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import {
  hasRunningJob,
  isGitConnectionCategoryMissing,
  splitRepositoryPath,
} from '../connectionFacts.ts'
import type { GitPage } from '../useGitPage.ts'
import { CategoryBinding } from './CategoryBinding.tsx'
import {
  type CardAction,
  type CardStatus,
  cardActionOf,
  cardStatusOf,
  describeSource,
  formatLastSyncTime,
} from './cardState.ts'
import { disconnectConnection } from './connectionActions.ts'

interface GitConnectionCardProps {
  readonly page: GitPage
  readonly connection: GitSyncConnection
  readonly isRenaming: boolean
  /** Where the focus goes when the card is gone. */
  readonly nextFocus: RefObject<HTMLElement | null>
  readonly onRenamingChange: (isRenaming: boolean) => void
  readonly onAction: (action: CardAction) => void
}

const BADGE_TONES: Readonly<Record<CardStatus['tone'], BadgeTone>> = {
  error: 'danger',
  running: 'accent',
  waiting: 'warning',
  neutral: 'neutral',
}

export function GitConnectionCard({
  page,
  connection,
  nextFocus,
  onAction,
  ...renaming
}: GitConnectionCardProps) {
  const t = useTranslator()
  const { id, repositoryPath, branchName, headCommitSha, latestJob } = connection
  const status = cardStatusOf(connection)
  const action = cardActionOf(connection)
  const isRunning = hasRunningJob(connection) && !isGitConnectionCategoryMissing(connection)
  // Setting up only opens the panel, which a running connect still needs for its outcome.
  const isActionBarred =
    action.kind === 'set-up' ? page.isRunning('connect') : page.isLocked || isRunning
  return (
    <article aria-label={`${repositoryPath} · ${branchName}`} className="git-card">
      <div className="git-card-binding">
        <Source connection={connection} />
        <ArrowRight />
        <CategoryBinding page={page} connection={connection} {...renaming} />
      </div>
      <footer>
        <p>
          <Badge tone={BADGE_TONES[status.tone]} className={`git-status is-${status.tone}`}>
            {isRunning && <Spinner />}
            {status.label}
          </Badge>
          {status.detail && <span>{status.detail}</span>}
          {headCommitSha && (
            <code title={t('반영 커밋: {0}', { 0: headCommitSha })}>
              {headCommitSha.slice(0, 8)}
            </code>
          )}
          <time dateTime={latestJob?.finishedAt ?? undefined}>
            {formatLastSyncTime(latestJob?.finishedAt)}
          </time>
        </p>
        {page.summary.value?.canManage === true && (
          <>
            <Button
              busy={page.isRunning('sync', id) || page.isRunning('ai', id)}
              disabled={isActionBarred}
              onClick={() => onAction(action)}
            >
              {action.label}
            </Button>
            <IconButton
              icon={Unlink2}
              label={t('{0} 연결 해제', { 0: branchName })}
              title={t('연결 해제')}
              busy={page.isRunning('delete', id)}
              disabled={page.isLocked}
              nextFocus={nextFocus}
              onClick={() => disconnectConnection(page, connection)}
            />
          </>
        )}
      </footer>
    </article>
  )
}

function Source({ connection }: { readonly connection: GitSyncConnection }) {
  const t = useTranslator()
  const { repositoryPath, branchName } = connection
  const { owner, name } = splitRepositoryPath(repositoryPath)
  const source = describeSource(connection)
  return (
    <div className="git-source">
      <Avatar shape="square" className="git-source-mark">
        <FolderGit2 />
      </Avatar>
      <div>
        <small className="git-clipped" title={owner}>
          {owner}
        </small>
        <strong className="git-clipped" title={repositoryPath}>
          {name}
        </strong>
      </div>
      <div className="git-details">
        <p title={t('브랜치: {0}', { 0: branchName })}>
          <GitBranch />
          <span className="git-clipped">{branchName}</span>
        </p>
        <p title={source.tooltip}>
          {connection.documentSource === 'AI_CODE' ? <Bot /> : <FileCode />}
          <span className="git-clipped">{source.text}</span>
        </p>
      </div>
    </div>
  )
}
