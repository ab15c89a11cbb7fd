import type { Dialog, Menu, MenuItem } from 'electron'
import type { AppLanguage, DesktopStartupState } from '../../contract/desktop.ts'
import { failureMessage } from '../errors.ts'
import type { LanguageController } from '../language.ts'
import type { StartupController } from '../launchAtLogin.ts'
import { nativeText } from '../texts.ts'
import type { ExternalLinks } from '../windows/externalLinks.ts'
import { menuTemplate, STARTUP_ITEM_ID } from './template.ts'

interface MenuOptions {
  readonly Menu: Pick<
    typeof Menu,
    'buildFromTemplate' | 'setApplicationMenu' | 'getApplicationMenu'
  >
  readonly dialog: Pick<Dialog, 'showErrorBox' | 'showMessageBox'>
  readonly platform: NodeJS.Platform
  readonly version: string
  readonly appBaseUrl: string
  readonly language: LanguageController
  readonly startup: StartupController
  readonly links: ExternalLinks
  readonly openMainWindow: () => void
}

/** The application menu: built anew in each language, its launch-at-login item in step with the system. */
export function createApplicationMenu(options: MenuOptions) {
  const { Menu, dialog, platform, version, appBaseUrl, language, startup, links } = options
  return { installMenu, updateStartupMenu, refreshStartupMenu }

  function installMenu(): void {
    const template = menuTemplate(platform, language.getLanguage(), {
      openMainWindow: options.openMainWindow,
      changeStartup: (item) => void changeStartup(item),
      setLanguage: (next) => void changeLanguage(next),
      openGuide: () => openQuietly(`${appBaseUrl}/guides/ai-openapi-import`),
      openWebsite: () => openQuietly(appBaseUrl),
      showAbout: () => void showAbout(),
    })
    Menu.setApplicationMenu(Menu.buildFromTemplate(template))
  }

  function updateStartupMenu({ supported, enabled, needsApproval }: DesktopStartupState): void {
    const item = Menu.getApplicationMenu()?.getMenuItemById(STARTUP_ITEM_ID)
    if (!item) return
    item.enabled = supported
    item.checked = enabled || needsApproval
  }

  /** The user may have changed the login items in the system settings. */
  function refreshStartupMenu(): void {
    try {
      updateStartupMenu(startup.getState())
    } catch {
      // The item keeps its last state.
    }
  }

  async function changeStartup(item: MenuItem): Promise<void> {
    try {
      const { needsApproval } = await startup.setEnabled(item.checked)
      if (needsApproval) await askForApproval()
    } catch (error) {
      item.checked = !item.checked
      refreshStartupMenu()
      dialog.showErrorBox(nativeText('자동 실행 설정 실패'), failureMessage(error, ''))
    }
  }

  async function askForApproval(): Promise<void> {
    await dialog.showMessageBox({
      type: 'info',
      message: nativeText('자동 실행을 허용해 주세요'),
      detail: nativeText(
        '시스템 설정 > 일반 > 로그인 항목 및 확장 프로그램에서 Quorvane을 허용해 주세요.',
      ),
    })
  }

  async function changeLanguage(next: AppLanguage): Promise<void> {
    try {
      await language.setLanguage(next)
    } catch {
      installMenu()
      refreshStartupMenu()
      dialog.showErrorBox(
        nativeText('언어 설정'),
        nativeText('언어 설정을 저장하지 못했습니다. 다시 시도해 주세요.'),
      )
    }
  }

  async function showAbout(): Promise<void> {
    await dialog.showMessageBox({
      type: 'info',
      title: 'Quorvane',
      message: `Quorvane ${version}`,
      detail: nativeText(
        'API 문서 작성 · 검토 · 배포 · 공유\n인터넷 연결이 필요한 데스크톱 앱입니다.',
      ),
    })
  }

  function openQuietly(url: string): void {
    links.openExternal(url).catch(() => {})
  }
}
