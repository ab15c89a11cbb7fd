import type { MenuItem, MenuItemConstructorOptions } from 'electron'
import type { AppLanguage } from '../../contract/desktop.ts'
import { nativeText } from '../texts.ts'

export const STARTUP_ITEM_ID = 'startup-enabled'

interface MenuActions {
  readonly openMainWindow: () => void
  readonly changeStartup: (item: MenuItem) => void
  readonly setLanguage: (language: AppLanguage) => void
  readonly openGuide: () => void
  readonly openWebsite: () => void
  readonly showAbout: () => void
}

/** The application menu, written in the host's current language. */
export function menuTemplate(
  platform: NodeJS.Platform,
  language: AppLanguage,
  actions: MenuActions,
): MenuItemConstructorOptions[] {
  const isMac = platform === 'darwin'
  const separator: MenuItemConstructorOptions = { type: 'separator' }
  const role = (
    name: MenuItemConstructorOptions['role'],
    text: string,
  ): MenuItemConstructorOptions => ({ role: name, label: nativeText(text) })
  const languageItem = (label: string, value: AppLanguage): MenuItemConstructorOptions => ({
    type: 'radio',
    label,
    checked: language === value,
    click: () => actions.setLanguage(value),
  })

  const application: MenuItemConstructorOptions = {
    label: 'Quorvane',
    submenu: [
      role('about', 'Quorvane 정보'),
      separator,
      role('services', '서비스'),
      separator,
      role('hide', 'Quorvane 숨기기'),
      role('hideOthers', '다른 앱 숨기기'),
      role('unhide', '모두 보기'),
      separator,
      role('quit', 'Quorvane 종료'),
    ],
  }
  return [
    ...(isMac ? [application] : []),
    {
      label: nativeText('파일'),
      submenu: [
        {
          label: nativeText('쿼베인 열기'),
          accelerator: 'CommandOrControl+1',
          click: actions.openMainWindow,
        },
        {
          id: STARTUP_ITEM_ID,
          type: 'checkbox',
          label: nativeText('컴퓨터 시작 시 자동 실행'),
          enabled: false,
          click: actions.changeStartup,
        },
        separator,
        isMac ? role('close', '창 닫기') : role('quit', 'Quorvane 종료'),
      ],
    },
    {
      label: nativeText('편집'),
      submenu: [
        role('undo', '실행 취소'),
        role('redo', '다시 실행'),
        separator,
        role('cut', '잘라내기'),
        role('copy', '복사'),
        role('paste', '붙여넣기'),
        role('selectAll', '모두 선택'),
      ],
    },
    {
      label: nativeText('언어'),
      submenu: [languageItem('한국어', 'ko'), languageItem('English', 'en')],
    },
    {
      label: nativeText('보기'),
      submenu: [
        role('reload', '새로고침'),
        role('resetZoom', '실제 크기'),
        role('zoomIn', '확대'),
        role('zoomOut', '축소'),
        role('togglefullscreen', '전체 화면 전환'),
      ],
    },
    {
      label: nativeText('창'),
      submenu: [
        role('minimize', '최소화'),
        role('zoom', '확대/축소'),
        ...(isMac ? [role('front', '모든 창 앞으로')] : []),
      ],
    },
    {
      label: nativeText('도움말'),
      submenu: [
        { label: nativeText('사용 가이드'), click: actions.openGuide },
        { label: nativeText('웹에서 열기'), click: actions.openWebsite },
        { label: nativeText('Quorvane 정보'), click: actions.showAbout },
      ],
    },
  ]
}
