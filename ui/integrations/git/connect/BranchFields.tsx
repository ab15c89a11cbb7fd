import { Check, GitBranch } from 'lucide-react'
import { useState } from 'react'
import { Field } from '../../../core/components/Field.tsx'
import { SearchField } from '../../../core/components/SearchField.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { useRovingFocus } from '../../../core/keyboard/useRovingFocus.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { GitInput } from './GitInput.tsx'
import type { PanelProps } from './useConnectForm.ts'

const MOST_LISTED = 100

export function BranchFields({ page, state }: PanelProps) {
  const t = useTranslator()
  const [search, setSearch] = useState('')
  const oneTabStop = useRovingFocus({ items: 'button' })
  const { branches, branchName, change } = state
  const isConnecting = page.isRunning('connect')
  const wanted = search.trim().toLowerCase()
  const listed = branches.value
    .filter(({ name }) => name.toLowerCase().includes(wanted))
    .slice(0, MOST_LISTED)

  return (
    <>
      <div>
        <Field label={t('감시할 브랜치')}>
          {({ id }) => (
            <SearchField
              id={id}
              label={t('브랜치 검색')}
              value={search}
              disabled={isConnecting}
              onChange={setSearch}
            />
          )}
        </Field>
        {/* biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's box */}
        <div
          {...oneTabStop}
          role="group"
          aria-label={t('원격 브랜치 목록')}
          className="git-branches"
        >
          {branches.isLoading ? (
            <p>
              <Spinner />
              {t('원격 브랜치 확인 중')}
            </p>
          ) : listed.length === 0 ? (
            <p>{t('검색 결과가 없습니다. 아래에 브랜치 이름을 직접 입력할 수 있어요.')}</p>
          ) : (
            listed.map(({ name, commitSha }) => {
              const isConnected = state.isConnected(name)
              const isPicked = name === branchName
              return (
                <button
                  key={name}
                  type="button"
                  title={name}
                  aria-pressed={isPicked}
                  disabled={isConnected || isConnecting}
                  onClick={() => change({ branchName: name })}
                >
                  {isPicked ? <Check /> : <GitBranch />}
                  <span className="git-clipped">{name}</span>
                  {isConnected ? t('연결됨') : !isPicked && <code>{commitSha.slice(0, 7)}</code>}
                </button>
              )
            })
          )}
        </div>
      </div>
      <GitInput
        field="branch"
        failure={state.form.failure}
        label={t('선택한 브랜치')}
        placeholder="main"
        value={branchName}
        disabled={isConnecting}
        onChange={(text) => change({ branchName: text })}
      />
    </>
  )
}
