import { ArrowRight, Download } from 'lucide-react'
import type { ComponentProps } from 'react'
import { BrandLogo } from '../../../core/brand/BrandLogo.tsx'
import { ButtonLink } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { JSON_FORMATTER_PATH, SQL_FORMATTER_PATH } from '../../../core/routes/paths.ts'
import { ThemeButton } from '../../../core/theme/ThemeButton.tsx'

export interface Visitor {
  readonly isAuthenticated: boolean
}

const LINKS = [
  { path: '/', label: '홈' },
  { path: JSON_FORMATTER_PATH, label: 'JSON 도구' },
  { path: SQL_FORMATTER_PATH, label: 'SQL 도구' },
  { path: '/swagger-openapi-docs', label: 'OpenAPI 관리' },
]

export function ToolPageHeader({ path, isAuthenticated }: Visitor & { readonly path: string }) {
  const t = useTranslator()
  return (
    <header className="app-tools-page-header">
      <div>
        <a href="/">
          <BrandLogo subtitle={isAuthenticated ? t('API 문서 공유·명세서 관리') : undefined} />
        </a>
        <nav>
          {LINKS.map((link) => (
            <a key={link.path} href={link.path} aria-current={link.path === path && 'page'}>
              {t(link.label)}
            </a>
          ))}
        </nav>
        <ThemeButton />
        <ProductLink size="lg" isAuthenticated={isAuthenticated} />
      </div>
    </header>
  )
}

/** The way on from a tool: into the workspace, or to the download. */
export function ProductLink({
  isAuthenticated,
  ...look
}: Visitor & Pick<ComponentProps<typeof ButtonLink>, 'size' | 'kind'>) {
  const t = useTranslator()
  return isAuthenticated ? (
    <ButtonLink {...look} href="/" icon={ArrowRight}>
      {t('워크스페이스로 이동')}
    </ButtonLink>
  ) : (
    <ButtonLink {...look} href="/#download" icon={Download}>
      {t('앱 다운로드')}
    </ButtonLink>
  )
}
