import { Skeleton } from '../core/components/Skeleton.tsx'
import { useTranslator } from '../core/language/useAppLanguage.ts'

const LIST_SHAPE = Array.from({ length: 5 }, () => [34, 86, 58])

export function ReviewLoadingSkeleton({ detail = false }: { readonly detail?: boolean }) {
  const t = useTranslator()
  return detail ? (
    <Skeleton label={t('검토 요청 상세를 불러오는 중입니다.')} />
  ) : (
    <Skeleton label={t('검토 요청 목록을 불러오는 중입니다.')} paragraphs={LIST_SHAPE} />
  )
}
