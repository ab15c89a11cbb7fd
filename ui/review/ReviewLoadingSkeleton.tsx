import { Skeleton } from '../core/components/Skeleton.tsx'
import { useTranslator } from '../core/language/useAppLanguage.ts'

const LIST_SHAPE = Array.from({ length: 5 }, () => [34, 86, 58])

interface ReviewLoadingSkeletonProps {
  readonly detail?: boolean
  readonly className?: string
}

export function ReviewLoadingSkeleton({ detail = false, className }: ReviewLoadingSkeletonProps) {
  const t = useTranslator()
  return detail ? (
    <Skeleton className={className} label={t('검토 요청 상세를 불러오는 중입니다.')} />
  ) : (
    <Skeleton
      className={className}
      label={t('검토 요청 목록을 불러오는 중입니다.')}
      paragraphs={LIST_SHAPE}
    />
  )
}
