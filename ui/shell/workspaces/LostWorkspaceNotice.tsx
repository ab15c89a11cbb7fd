import { Banner } from '../../core/components/Banner.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './LostWorkspaceNotice.css'

/** A banner and no dialog: the text under it must stay within reach. */
export function LostWorkspaceNotice({ onClose }: { readonly onClose: () => void }) {
  const t = useTranslator()
  return (
    <Banner
      tone="danger"
      className="app-lost-workspace"
      title={t('이 워크스페이스가 삭제되었거나 더 이상 멤버가 아닙니다.')}
      action={<Button onClick={onClose}>{t('워크스페이스 닫기')}</Button>}
    >
      {t('변경사항을 저장할 수 없습니다. 필요한 내용은 닫기 전에 복사해 두세요.')}
    </Banner>
  )
}
