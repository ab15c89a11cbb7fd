import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { isMenuVisible } from '../../core/workspaces/access.ts'
import type { Shell } from '../useShell.ts'
import './TakenAwayNotice.css'

const COPY = '여기 남은 내용은 저장할 수 없습니다. 필요한 내용은 닫기 전에 복사해 두세요.'

const NOTICES = {
  workspace: {
    title: '이 워크스페이스가 삭제되었거나 더 이상 멤버가 아닙니다.',
    text: '변경사항을 저장할 수 없습니다. 필요한 내용은 닫기 전에 복사해 두세요.',
  },
  deleted: { title: '열려 있는 항목이 삭제되었습니다.', text: COPY },
  refused: { title: '권한이 변경되어 이 항목에 더 이상 접근할 수 없습니다.', text: COPY },
  role: {
    title: '권한이 변경되어 이 수정본은 닫으면 다시 열 수 없습니다.',
    text: '작성 중인 내용은 지금 저장하면 수정본에 보관됩니다.',
  },
}

/**
 * Over text that stays although its place was taken away: why, and how to keep it. A banner and no
 * dialog, since the text under it must stay within reach.
 */
export function TakenAwayNotice({ shell }: { readonly shell: Shell }) {
  const t = useTranslator()
  const reason = reasonOf(shell)
  if (!reason) return null
  const { title, text } = NOTICES[reason]
  return (
    <Banner
      tone="danger"
      className="app-taken-away"
      title={t(title)}
      action={
        reason === 'workspace' && (
          <Button onClick={shell.closeLostWorkspace}>{t('워크스페이스 닫기')}</Button>
        )
      }
    >
      {t(text)}
    </Banner>
  )
}

function reasonOf({ workspaces, places }: Shell): keyof typeof NOTICES | null {
  if (workspaces.isActiveLost) return 'workspace'
  const { pageOnScreen, shown } = places
  if (pageOnScreen?.loss) return pageOnScreen.loss
  const isMenuLost = shown !== null && !isMenuVisible(shown.menu, workspaces.activeWorkspace)
  return pageOnScreen?.isUnsaved && isMenuLost ? 'role' : null
}
