import { BrandLogo } from '../../ui/core/brand/BrandLogo.tsx'
import { CardPage } from '../../ui/core/components/CardPage.tsx'
import { useTranslator } from '../../ui/core/language/useAppLanguage.ts'
import '../../ui/core/components/CardPage.css'

export function LinkLoading() {
  const t = useTranslator()
  return (
    <CardPage>
      <BrandLogo subtitle="Public Docs" />
      <h1 className="auth-title">{t('공개 링크를 준비하고 있습니다')}</h1>
      <p role="status" className="auth-lead">
        {t('링크 정보와 공개 문서 구성을 확인한 뒤 외부 뷰어를 표시합니다.')}
      </p>
    </CardPage>
  )
}

export function LinkFailure({ message }: { readonly message: string }) {
  const t = useTranslator()
  return (
    <CardPage>
      <BrandLogo subtitle="Public Docs" />
      <h1 className="auth-title">{t('공개 문서를 열 수 없습니다')}</h1>
      <p role="alert" className="auth-lead">
        {message}
      </p>
    </CardPage>
  )
}
