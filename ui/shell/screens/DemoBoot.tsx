import { loadSiteTexts } from '../../../site/language/siteTranslator.ts'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { useLateComponent } from '../../core/state/useLateComponent.ts'

const loadScreen = async () => {
  const [{ DemoBootScreen }] = await Promise.all([
    import('../../../site/demoStart/DemoBootScreen.tsx'),
    // The language may change while it is shown.
    loadSiteTexts('en'),
  ])
  return DemoBootScreen
}

/** Shown until the demo's workspace is there, which a failure of this screen must not hinder. */
export function DemoBoot() {
  const language = useAppLanguage()
  const { Component: Screen } = useLateComponent(loadScreen)
  return (
    Screen && (
      <Screen
        language={language}
        title={translate('데모 워크스페이스를 먼저 보여드리고 있습니다')}
        description={translate(
          '실제 워크스페이스와 샘플 문서는 뒤에서 연결 중입니다. 연결이 끝나는 즉시 바로 동작하는 화면으로 이어집니다.',
        )}
        badgeLabel="Demo Boot"
      />
    )
  )
}
