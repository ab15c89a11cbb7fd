import { lazy, Suspense } from 'react'
import { loadSiteTexts } from '../../../site/language/siteTranslator.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'

const DemoBootScreen = lazy(async () => {
  const [screen] = await Promise.all([
    import('../../../site/demoStart/DemoBootScreen.tsx'),
    // The language may change while it is shown.
    loadSiteTexts('en'),
  ])
  return { default: screen.DemoBootScreen }
})

const TEXTS = {
  user: {
    title: '데모 버전으로 바로 연결하고 있습니다',
    description:
      '로그인 없이 파트너 API 운영 샘플 워크스페이스를 열고, 외부 공유·변경 검토·공개 링크 흐름을 바로 볼 수 있게 준비합니다.',
    badgeLabel: 'Direct Demo',
  },
  workspace: {
    title: '데모 워크스페이스를 먼저 보여드리고 있습니다',
    description:
      '실제 워크스페이스와 샘플 문서는 뒤에서 연결 중입니다. 연결이 끝나는 즉시 바로 동작하는 화면으로 이어집니다.',
    badgeLabel: 'Demo Boot',
  },
}

export function DemoBoot({ waitsFor }: { readonly waitsFor: keyof typeof TEXTS }) {
  const language = useAppLanguage()
  const { title, description, badgeLabel } = TEXTS[waitsFor]
  return (
    <Suspense>
      <DemoBootScreen
        language={language}
        title={translate(title)}
        description={translate(description)}
        badgeLabel={badgeLabel}
      />
    </Suspense>
  )
}
