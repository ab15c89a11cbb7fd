import type { ReactNode } from 'react'
import { BrandLogo } from '../brand/BrandLogo.tsx'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { CardPage } from './CardPage.tsx'

/** Stands where a page will be; `name` says which, already translated. */
export function PlaceholderPage({
  name,
  children,
}: {
  readonly name: string
  readonly children?: ReactNode
}) {
  useAppLanguage()
  return (
    <CardPage>
      <BrandLogo />
      <h1 className="auth-title">{name}</h1>
      <p className="auth-lead">{translate('이 화면은 아직 준비 중입니다.')}</p>
      {children}
    </CardPage>
  )
}
