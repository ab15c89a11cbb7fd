import { Hammer } from 'lucide-react'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { EmptyState } from './EmptyState.tsx'

/** Stands inside the frame where a screen will be; `name` says which, already translated. */
export function PlaceholderScreen({ name }: { readonly name: string }) {
  useAppLanguage()
  return (
    <EmptyState icon={Hammer} title={name}>
      {translate('이 화면은 아직 준비 중입니다.')}
    </EmptyState>
  )
}
