import { ArrowRight, Download } from 'lucide-react'
import { ButtonLink } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'

export interface Visitor {
  readonly isAuthenticated: boolean
}

/** The way on from a tool: into the workspace, or to the download. */
export function ProductLink({ isAuthenticated }: Visitor) {
  const t = useTranslator()
  return isAuthenticated ? (
    <ButtonLink className="app-tools-product" href="/" icon={ArrowRight}>
      {t('워크스페이스로 이동')}
    </ButtonLink>
  ) : (
    <ButtonLink className="app-tools-product" href="/#download" icon={Download}>
      {t('앱 다운로드')}
    </ButtonLink>
  )
}
