import { FileText, PencilLine, Upload } from 'lucide-react'
import { ChoiceCard } from '../../core/components/ChoiceCard.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './EndpointTestEmptyState.css'

interface EndpointTestEmptyStateProps {
  readonly onCreate: () => void
  readonly onOpenDocuments: () => void
}

/** The ways to a request, shown while none is selected. */
export function EndpointTestEmptyState({ onCreate, onOpenDocuments }: EndpointTestEmptyStateProps) {
  const t = useTranslator()
  return (
    <section className="app-test-start">
      <p className="app-test-start-kicker" lang="en">
        Start API Test
      </p>
      <h1>{t('문서에서 바로 테스트를 시작하세요')}</h1>
      <p>
        {t(
          '문서함에서 API 문서를 선택해 테스트로 넘기면 메서드, URL, 파라미터, 헤더, 본문 초안이 함께 들어옵니다.',
        )}
      </p>
      <div className="app-test-start-ways">
        <ChoiceCard
          icon={FileText}
          title={t('문서함에서 가져오기')}
          description={t('문서 기반 요청을 가장 빠르게 만듭니다.')}
          onSelect={onOpenDocuments}
        />
        <ChoiceCard
          icon={PencilLine}
          title={t('수동 요청 만들기')}
          description={t('URL부터 직접 입력해 테스트합니다.')}
          onSelect={onCreate}
        />
        <ChoiceCard
          icon={Upload}
          title={t('OpenAPI 먼저 가져오기')}
          description={t('스펙을 문서화한 뒤 테스트로 연결합니다.')}
          onSelect={onOpenDocuments}
        />
      </div>
      <small>{t('테스트 요청은 워크스페이스별로 브라우저에 자동 저장됩니다.')}</small>
    </section>
  )
}
