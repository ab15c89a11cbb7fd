import { accessSync, constants, mkdirSync } from 'node:fs'
import { join, resolve } from 'node:path'
import {
  app,
  BrowserWindow,
  dialog,
  ipcMain,
  Menu,
  nativeTheme,
  safeStorage,
  session,
  shell,
} from 'electron'
import type { AppLanguage } from '../contract/desktop.ts'
import { createBundleServer } from './bundle.ts'
import { type ChannelHandlers, installIpc } from './channels.ts'
import { type HostConfiguration, readEnvFile, resolveConfiguration } from './configuration.ts'
import { type CookieSession, createCookieSession } from './cookieSession.ts'
import { createExternalLinks } from './externalLinks.ts'
import { createKnownWindows } from './knownWindows.ts'
import { createDesktopLanguageController } from './language.ts'
import { createMainWindowKeeper } from './mainWindow.ts'
import { menuTemplate } from './menu.ts'
import { installPagePermissions } from './permissions.ts'
import { createProtocolUrls } from './protocolUrls.ts'
import { createQuitSequence } from './quitSequence.ts'
import { ApiReadRelay } from './readRelay.ts'
import { nativeText } from './texts.ts'
import { createToolsWindowOpener } from './toolsWindow.ts'
import { createDesktopWindowController } from './windowController.ts'
import { guardWindow } from './windowGuard.ts'
import { windowOptions } from './windowOptions.ts'

const { platform, arch, argv, env } = process
const hostFolder = import.meta.dirname
const bundleRoot = resolve(hostFolder, '../desktop-web-dist')

const profileFolder = openProfile()
const language = createDesktopLanguageController({ app, onChange: showLanguage })
const configuration = loadConfiguration()
const { apiBaseUrl, apiOrigin, appOrigin, appBaseUrl, rendererBaseUrl } = configuration
app.setName(configuration.buildMode === 'development' ? 'Quorvane Dev' : 'Quorvane')
if (platform === 'win32') app.setAppUserModelId('com.lumidrift.quorvane')

const knownWindows = createKnownWindows()
const windowController = createDesktopWindowController({ windowFromSender: knownWindows.windowOf })
const links = createExternalLinks(shell, dialog)
const relay = new ApiReadRelay({
  load: (request, signal) => fetchInSession(request, { signal, credentials: 'include' }),
})
let cookieSession: CookieSession | undefined
const quitSequence = createQuitSequence({
  app,
  finish: () => cookieSession?.settleAndPersist() ?? null,
})
const mainWindow = createMainWindowKeeper({
  url: rendererBaseUrl,
  platform,
  open: () => openWindow(),
  isQuitting: quitSequence.isQuitting,
  onPageLoaded: () => pushPendingToken(),
  onFailure: endFailedStart,
})
const openDeveloperTools = createToolsWindowOpener({
  baseUrl: rendererBaseUrl,
  open: () => openWindow({ tools: true }),
})
const protocolUrls = createProtocolUrls({
  revealMainWindow: mainWindow.reveal,
  onToken: pushPendingToken,
})

app.on('open-url', (event, url) => {
  event.preventDefault()
  protocolUrls.consumeProtocolUrl(url)
})
argv.forEach(protocolUrls.consumeProtocolUrl)

if (app.requestSingleInstanceLock()) {
  app.on('second-instance', (_event, otherArguments) => {
    otherArguments.forEach(protocolUrls.consumeProtocolUrl)
    mainWindow.reveal()
  })
  app.on('activate', mainWindow.reveal)
  app.on('window-all-closed', () => {
    if (platform !== 'darwin') app.quit()
  })
  // Waiting here would block the readiness that is waited for.
  app.whenReady().then(startApp).catch(endFailedStart)
} else {
  app.quit()
}

async function startApp(): Promise<void> {
  cookieSession = createCookieSession({
    cookies: appSession().cookies,
    safeStorage,
    platform,
    file: join(profileFolder, 'desktop-session-state.json'),
    apiBaseUrl,
    apiHostName: configuration.apiHostName,
  })
  await cookieSession.restoreSession()
  cookieSession.watchCookies()

  installPagePermissions(appSession(), { appOrigin, isKnownPage: knownWindows.has })
  if (configuration.servesBundle) {
    const serveBundle = createBundleServer({
      root: bundleRoot,
      appOrigin,
      apiOrigin,
      read: (request) => relay.fetch(request),
      pass: fetchInSession,
    })
    appSession().protocol.handle(configuration.rendererScheme, serveBundle)
  }
  installIpc({ ipcMain, appOrigin, isKnownPage: knownWindows.has }, channelHandlers(cookieSession))
  installMenu()
  await mainWindow.createMainWindow()
}

function channelHandlers(cookieSession: CookieSession): ChannelHandlers {
  return {
    'quorvane:get-window-state': (_, page) => windowController.getState(page),
    'quorvane:window-command': (action, page) => windowController.command(page, action),
    'quorvane:get-app-language': language.getLanguage,
    'quorvane:set-app-language': language.setLanguage,
    'quorvane:get-app-version': () => app.getVersion(),
    'quorvane:get-startup-state': notBuilt,
    'quorvane:set-startup-enabled': notBuilt,
    'quorvane:get-desktop-version-manifest': notBuilt,
    'quorvane:download-required-desktop-update': notBuilt,
    'quorvane:get-update-state': notBuilt,
    'quorvane:check-for-updates': notBuilt,
    'quorvane:install-update': notBuilt,
    'quorvane:get-pending-desktop-social-auth-token': protocolUrls.getPendingToken,
    'quorvane:clear-pending-desktop-social-auth-token': protocolUrls.clearToken,
    'quorvane:clear-desktop-session': async (): Promise<true> => {
      protocolUrls.forgetToken()
      await cookieSession.clear()
      return true
    },
    'quorvane:set-notification-user': notBuilt,
    'quorvane:show-desktop-notification': notBuilt,
    'quorvane:begin-api-read': (id, page) => relay.begin(id, page.id),
    'quorvane:cancel-api-read': (id, page) => relay.cancel(id, page.id),
    'quorvane:open-developer-tools-window': openDeveloperTools,
    'quorvane:execute-endpoint-test': notBuilt,
    'quorvane:list-remote-git-branches': notBuilt,
    'quorvane:select-local-git-repository': notBuilt,
    'quorvane:open-git-authorization': notBuilt,
    'quorvane:list-local-ai-clients': notBuilt,
    'quorvane:open-local-ai-client': notBuilt,
    'quorvane:select-local-ai-source': notBuilt,
    'quorvane:run-local-ai-task': notBuilt,
    'quorvane:cancel-local-ai-task': notBuilt,
  }
}

function notBuilt(): never {
  throw new Error(nativeText('이 버전에서는 아직 제공하지 않는 기능입니다.'))
}

function appSession() {
  return session.fromPartition('persist:quorvane')
}

/** Asks the network itself, past the bundle server. */
function fetchInSession(request: Request, init: RequestInit): Promise<Response> {
  return appSession().fetch(request, { ...init, bypassCustomProtocolHandlers: true })
}

function openWindow({ tools = false } = {}): BrowserWindow {
  const environment = {
    platform,
    arch,
    configuration,
    session: appSession(),
    prefersDark: nativeTheme.shouldUseDarkColors,
    preload: join(hostFolder, 'preload.cjs'),
    icon: join(hostFolder, 'assets/appLogo-rounded.png'),
  }
  const window = new BrowserWindow(windowOptions(environment, { tools }))
  const { id } = window.webContents
  knownWindows.add(window)
  windowController.watch(window)
  window.webContents.once('destroyed', () => relay.cancelOwner(id))
  guardWindow(window, {
    appOrigin,
    apiOrigin,
    links,
    dialog,
    consumeProtocolUrl: protocolUrls.consumeProtocolUrl,
    onStay: quitSequence.cancel,
  })
  return window
}

function pushPendingToken(): void {
  const token = protocolUrls.getPendingToken()
  if (token !== null) mainWindow.send('quorvane:desktop-social-auth-token', { token })
}

function installMenu(): void {
  const openQuietly = (url: string) => {
    links.openExternal(url).catch(() => {})
  }
  const template = menuTemplate(platform, language.getLanguage(), {
    openMainWindow: mainWindow.reveal,
    setStartupEnabled: () => {},
    setLanguage: (next) => {
      language.setLanguage(next).catch(() => {
        installMenu()
        dialog.showErrorBox(
          nativeText('언어 설정'),
          nativeText('언어 설정을 저장하지 못했습니다. 다시 시도해 주세요.'),
        )
      })
    },
    openGuide: () => openQuietly(`${appBaseUrl}/guides/ai-openapi-import`),
    openWebsite: () => openQuietly(appBaseUrl),
    showAbout: () => {
      void dialog.showMessageBox({
        type: 'info',
        title: 'Quorvane',
        message: `Quorvane ${app.getVersion()}`,
        detail: nativeText(
          'API 문서 작성 · 검토 · 배포 · 공유\n인터넷 연결이 필요한 데스크톱 앱입니다.',
        ),
      })
    },
  })
  Menu.setApplicationMenu(Menu.buildFromTemplate(template))
}

function showLanguage(next: AppLanguage): void {
  installMenu()
  knownWindows.broadcast('quorvane:language-changed', next)
}

/** A folder named at the start makes a second, separate user. */
function openProfile(): string {
  const start = '--user-data-dir='
  const named = argv.find((argument) => argument.startsWith(start))?.slice(start.length)
  if (named !== undefined) app.setPath('userData', resolve(named))
  const folder = app.getPath('userData')
  try {
    mkdirSync(folder, { recursive: true })
    accessSync(folder, constants.W_OK)
  } catch {
    refuseStart(nativeText('데이터 폴더에 저장할 수 없습니다: {0}', { 0: folder }))
  }
  return folder
}

function loadConfiguration(): HostConfiguration {
  try {
    const file = readEnvFile(join(bundleRoot, 'desktop-env.json'), console.warn)
    return resolveConfiguration({ file, env, isPackaged: app.isPackaged })
  } catch (error) {
    return refuseStart(error instanceof Error ? error.message : String(error))
  }
}

/** Ends a start that the user can put right, with the one sentence that says how. */
function refuseStart(sentence: string): never {
  console.error(sentence)
  dialog.showErrorBox(nativeText('Quorvane 실행 실패'), sentence)
  process.exit(1)
}

function endFailedStart(error: unknown): void {
  console.error('Quorvane startup failed:', error)
  dialog.showErrorBox(
    nativeText('Quorvane 실행 실패'),
    nativeText('앱을 시작하지 못했습니다. 다시 실행하거나 앱을 재설치해 주세요.'),
  )
  app.quit()
}
