import { isDeveloperToolsWindowLocation } from '../../contract/routes/locations.ts'
import { desktopBridge } from '../core/desktop.ts'
import { getCurrentAppLanguage, subscribeAppLanguage } from '../core/language/languageStore.ts'
import { translate } from '../core/language/translate.ts'

/** What no component draws follows the language, too: `<html lang>` and the name of the host's tools window. */
export function installPageLanguage(): void {
  describePage()
  subscribeAppLanguage(describePage)
}

function describePage(): void {
  document.documentElement.lang = getCurrentAppLanguage()
  if (desktopBridge() && isDeveloperToolsWindowLocation(window.location)) {
    document.title = translate('Quorvane · 개발 도구')
  }
}
