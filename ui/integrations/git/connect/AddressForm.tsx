import { FolderSearch } from 'lucide-react'
import { useState } from 'react'
import { beginGitAuthorization } from '../../../core/api/git.ts'
import { Banner } from '../../../core/components/Banner.tsx'
import { Button } from '../../../core/components/Button.tsx'
import { Form } from '../../../core/components/Form.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { desktopBridge } from '../../../core/desktop.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { waitForAuthorization } from './authorize.ts'
import { choiceOf } from './form.ts'
import { GitInput } from './GitInput.tsx'
import type { PanelProps } from './useConnectForm.ts'

/** Takes a repository's address and has the user authorise it in the browser. */
export function AddressForm({ page, state, hosts }: PanelProps & { readonly hosts: string }) {
  const t = useTranslator()
  const [openedUrl, setOpenedUrl] = useState('')
  const { openGitAuthorization, selectLocalGitRepository } = desktopBridge() ?? {}
  const address = state.form.address.trim()
  const isAuthorizing = page.isRunning('auth')
  const isPending = isAuthorizing && openedUrl !== ''

  async function startGitAuthorization(): Promise<void> {
    if (!address || !openGitAuthorization || page.isLocked) return
    state.change({ failure: null })
    setOpenedUrl('')
    const attempt = await page.act(
      { kind: 'auth' },
      async (signal) => {
        const begun = await beginGitAuthorization(page.workspaceId, address)
        if (!signal.aborted) await openGitAuthorization(begun.authorizationUrl)
        return begun
      },
      state.fail,
    )
    if (!attempt) return
    setOpenedUrl(attempt.authorizationUrl)
    await page.act({ kind: 'auth' }, async (signal) => {
      const id = await waitForAuthorization(page.workspaceId, attempt.attemptId, signal)
      const { repositories } = await page.summary.read(signal)
      if (signal.aborted) return
      const repository = repositories.find((one) => one.id === id)
      if (repository) state.change(choiceOf(repository, state.form.preferredBranch))
      page.showNotice(t('Git 인증을 완료했습니다. 연결할 브랜치와 문서 생성 방식을 선택해 주세요.'))
    })
  }

  async function findOnComputer(): Promise<void> {
    const project = await page.act({ kind: 'local' }, async () => selectLocalGitRepository?.())
    if (project) state.change({ address: project.repositoryUrl })
  }

  return (
    <Form className="git-fields" onSubmit={startGitAuthorization}>
      <GitInput
        field="repository"
        failure={state.form.failure}
        label={t('Git 저장소 URL')}
        placeholder="https://github.com/team/api.git"
        help={t('연결 가능: {0}. 관리자 한 명만 인증하면 돼요.', { 0: hosts })}
        value={state.form.address}
        disabled={page.isLocked}
        onChange={(text) => state.change({ address: text })}
      >
        {selectLocalGitRepository && (
          <Button
            size="md"
            icon={FolderSearch}
            busy={page.isRunning('local')}
            disabled={page.isLocked}
            onClick={findOnComputer}
          >
            {t('PC에서 주소 찾기')}
          </Button>
        )}
        <Button
          type="submit"
          kind="primary"
          size="md"
          busy={isAuthorizing}
          disabled={!address || !openGitAuthorization || page.isLocked}
        >
          {isAuthorizing && <Spinner />}
          {isPending ? t('브라우저에서 인증을 기다리고 있어요') : t('Git 인증하고 계속')}
        </Button>
      </GitInput>
      {isPending && (
        <div role="status">
          <Banner
            action={
              <>
                <Button onClick={() => void openGitAuthorization?.(openedUrl).catch(() => {})}>
                  {t('인증 창 다시 열기')}
                </Button>
                <Button kind="ghost" onClick={page.cancel}>
                  {t('취소')}
                </Button>
              </>
            }
          >
            {t('열린 브라우저에서 저장소 접근 권한을 승인해 주세요.')}
          </Banner>
        </div>
      )}
    </Form>
  )
}
