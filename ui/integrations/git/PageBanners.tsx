import { X } from 'lucide-react'
import { Banner } from '../../core/components/Banner.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { bringIntoView } from './bringIntoView.ts'
import type { GitPage } from './useGitPage.ts'

export function PageBanners({ page }: { readonly page: GitPage }) {
  const t = useTranslator()
  const summary = page.summary.value
  const canConnect =
    summary?.enabled &&
    (summary.githubReady || summary.bitbucketReady || summary.repositories.length > 0)
  const closeButton = (label: string, onClick: () => void) => (
    <IconButton icon={X} size="xs" className="git-message-close" label={label} onClick={onClick} />
  )
  return (
    <>
      {page.error && (
        <div key={page.error} ref={bringIntoView} className="git-message">
          <Banner tone="danger" action={closeButton(t('오류 닫기'), () => page.showError(''))}>
            {t(page.error)}
          </Banner>
        </div>
      )}
      {page.notice && (
        <div role="status" className="git-message">
          <Banner action={closeButton(t('안내 닫기'), () => page.showNotice(''))}>
            {t(page.notice)}
          </Banner>
        </div>
      )}
      {summary && !canConnect && (
        <Banner title={t('Git 자동 연결을 준비하고 있어요')}>
          {t(
            '서버에 Git 인증 앱과 공개 웹훅 주소가 설정되면 브라우저에서 인증하고 연결할 수 있습니다.',
          )}
        </Banner>
      )}
    </>
  )
}
