import { Pencil } from 'lucide-react'
import { type KeyboardEvent, useRef, useState } from 'react'
import { flushSync } from 'react-dom'
import type { GitSyncConnection } from '../../../../contract/api/git.ts'
import { Button } from '../../../core/components/Button.tsx'
import { Form } from '../../../core/components/Form.tsx'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { TextField } from '../../../core/components/TextField.tsx'
import { isComposing } from '../../../core/keyboard/isComposing.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { desktopErrorMessage } from '../../agent/bridgeErrors.ts'
import { CATEGORY_NAME_LIMIT } from '../connect/form.ts'
import { isGitConnectionCategoryMissing } from '../connectionFacts.ts'
import type { GitPage } from '../useGitPage.ts'
import { renameConnectionCategory } from './connectionActions.ts'

interface BindingProps {
  readonly page: GitPage
  readonly connection: GitSyncConnection
}

interface CategoryBindingProps extends BindingProps {
  readonly isRenaming: boolean
  readonly onRenamingChange: (isRenaming: boolean) => void
}

/** The category that a branch writes to; managers rename it in place. */
export function CategoryBinding({
  page,
  connection,
  isRenaming,
  onRenamingChange,
}: CategoryBindingProps) {
  const t = useTranslator()
  const editButton = useRef<HTMLButtonElement>(null)
  const { repositoryPath, branchName, categoryId, categoryName, automated } = connection
  const name = isGitConnectionCategoryMissing(connection)
    ? t('삭제된 카테고리')
    : (categoryName ?? t('최초 동기화 후 생성됩니다'))

  function leaveRenaming(): void {
    flushSync(() => onRenamingChange(false))
    editButton.current?.focus()
  }

  return (
    <div className="git-target">
      <small>{t('문서 카테고리')}</small>
      {isRenaming ? (
        <RenameForm page={page} connection={connection} onLeave={leaveRenaming} />
      ) : (
        <p>
          <strong className="git-clipped" title={name}>
            {name}
          </strong>
          {page.summary.value?.canManage === true && automated && (
            <IconButton
              ref={editButton}
              icon={Pencil}
              size="xs"
              className="git-target-edit"
              label={t('{0} {1} 카테고리 이름 변경', { 0: repositoryPath, 1: branchName })}
              title={t('카테고리 이름 변경')}
              disabled={page.isLocked || categoryId === null || !categoryName}
              onClick={() => onRenamingChange(true)}
            />
          )}
        </p>
      )}
    </div>
  )
}

function RenameForm({
  page,
  connection,
  onLeave,
}: BindingProps & { readonly onLeave: () => void }) {
  const t = useTranslator()
  const [text, setText] = useState(connection.categoryName ?? '')
  const [error, setError] = useState('')
  const name = text.trim()
  const maySave = !page.isLocked && name !== '' && name !== connection.categoryName
  const isSaving = page.isRunning('category', connection.id)

  async function save(): Promise<void> {
    if (!maySave) return
    setError('')
    const showFailure = (failure: unknown) => setError(desktopErrorMessage(failure))
    if (await renameConnectionCategory(page, connection, name, showFailure)) onLeave()
  }

  function leaveOnEscape(event: KeyboardEvent): void {
    if (event.key === 'Escape' && !isComposing(event) && !page.isLocked) onLeave()
  }

  return (
    <Form className="git-rename" onSubmit={save}>
      <TextField
        label={t('새 카테고리 이름')}
        hideLabel
        size="sm"
        autoFocus
        spellCheck={false}
        maxLength={CATEGORY_NAME_LIMIT}
        isInvalid={error !== ''}
        value={text}
        // A disabled field would lose the focus that a refused name needs.
        readOnly={page.isLocked}
        onChange={(typed) => {
          setText(typed)
          setError('')
        }}
        onKeyDown={leaveOnEscape}
      />
      <Button type="submit" kind="primary" busy={isSaving} disabled={!maySave}>
        {isSaving && <Spinner />}
        {t('저장')}
      </Button>
      <Button kind="ghost" disabled={page.isLocked} onClick={onLeave}>
        {t('취소')}
      </Button>
      {error && <StatusLine tone="error">{t(error)}</StatusLine>}
    </Form>
  )
}
