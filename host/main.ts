import { join, resolve } from 'node:path'
import {
  app,
  BrowserWindow,
  dialog,
  ipcMain,
  Menu,
  Notification,
  nativeTheme,
  safeStorage,
  screen,
  session,
  shell,
} from 'electron'
import { createBundleServer } from './bundle.ts'
import { createChannelHandlers } from './channelHandlers.ts'
import { installIpc } from './channels.ts'
import { readEnvFile, resolveConfiguration } from './configuration.ts'
import { createCookieSession } from './cookieSession.ts'
import { createEndpointTester } from './endpointTest.ts'
import { failureMessage } from './errors.ts'
import { requireLocalAiAccess } from './integrations/localAi/access.ts'
import { runLocalAiTask } from './integrations/localAi/run.ts'
import { createLocalAiTasks } from './integrations/localAi/tasks.ts'
import { createProjectFolders } from './integrations/projectFolders.ts'
import { createDesktopLanguageController } from './language.ts'
import { createDesktopStartupController } from './launchAtLogin.ts'
import { createApplicationMenu } from './menu/menu.ts'
import { createDesktopNotificationController } from './notifications.ts'
import { openProfile } from './profile.ts'
import { createProtocolUrls } from './protocolUrls.ts'
import { createQuitSequence } from './quitSequence.ts'
import { ApiReadRelay } from './readRelay.ts'
import { createTextSealer } from './secureStorage.ts'
import { nativeText } from './texts.ts'
import {
  canReplaceApplication,
  createApplicationUpdater,
  updateArch,
} from './updates/applicationUpdater.ts'
import { createUpdateController } from './updates/controller.ts'
import { createRequiredUpdate } from './updates/requiredUpdate.ts'
import { createExternalLinks } from './windows/externalLinks.ts'
import { installPagePermissions } from './windows/permissions.ts'
import { createWindows } from './windows/windows.ts'

const { platform, arch, argv, env } = process
// Windows would look for a program in the working folder first, which may be a stranger's project.
env.NoDefaultCurrentDirectoryInExePath = '1'
const hostFolder = import.meta.dirname
const bundleRoot = resolve(hostFolder, '../desktop-web-dist')
const icon = join(hostFolder, 'assets/appLogo-rounded.png')

const profile = orRefuseStart(() => openProfile(app, argv))
const language = createDesktopLanguageController({
  app,
  onChange: (next) => {
    menu.installMenu()
    menu.refreshStartupMenu()
    windows.known.broadcast('quorvane:language-changed', next)
  },
})
const configuration = orRefuseStart(() => {
  const file = readEnvFile(join(bundleRoot, 'desktop-env.json'), console.warn)
  return resolveConfiguration({ file, env, isPackaged: app.isPackaged })
})
const { apiBaseUrl, apiOrigin, appOrigin, buildMode } = configuration
const isInstalled = app.isPackaged && buildMode === 'production' && !profile.isIsolated
app.setName(buildMode === 'development' ? 'Quorvane Dev' : 'Quorvane')
if (platform === 'win32') app.setAppUserModelId('com.lumidrift.quorvane')

const links = createExternalLinks(shell, dialog)
const endpointTester = createEndpointTester()
const relay = new ApiReadRelay({
  load: (request, signal) => fetchInSession(request, { signal, credentials: 'include' }),
})
const cookieSession = createCookieSession({
  cookies: () => appSession().cookies,
  safeStorage,
  platform,
  file: join(profile.folder, 'desktop-session-state.json'),
  apiBaseUrl,
  apiHostName: configuration.apiHostName,
})
const quitSequence = createQuitSequence({
  app,
  finish: cookieSession.queueSessionSave,
  endWork: () => {
    endpointTester.abortAll()
    return localAiTasks.endAll()
  },
})
const protocolUrls = createProtocolUrls({
  revealMainWindow: () => windows.main.reveal(),
  onToken: pushPendingToken,
})
const windows = createWindows({
  BrowserWindow,
  dialog,
  Menu,
  nativeTheme,
  screen,
  platform,
  arch,
  configuration,
  session: appSession,
  preload: join(hostFolder, 'preload.cjs'),
  icon,
  links,
  consumeProtocolUrl: protocolUrls.consumeProtocolUrl,
  isQuitting: quitSequence.isQuitting,
  onMainPageLoaded: pushPendingToken,
  onPageGone: (pageId) => {
    relay.cancelOwner(pageId)
    localAiTasks.cancelOwner(pageId)
  },
  onPageReplaced: (pageId) => localAiTasks.cancelOwner(pageId),
  onStay: () => {
    quitSequence.cancel()
    void updates.resume()
  },
  onFailure: endFailedStart,
})
const startup = createDesktopStartupController({
  app,
  platform,
  buildMode,
  isolatedProfile: profile.isIsolated,
  onChange: (state) => {
    windows.known.broadcast('quorvane:startup-state', state)
    menu.updateStartupMenu(state)
  },
})
const menu = createApplicationMenu({
  Menu,
  dialog,
  platform,
  version: app.getVersion(),
  appBaseUrl: configuration.appBaseUrl,
  language,
  startup,
  links,
  openMainWindow: windows.main.reveal,
})
const notifications = createDesktopNotificationController({
  Notification,
  icon,
  onSelect: (selection) => {
    windows.main.reveal()
    windows.main.send('quorvane:desktop-notification-selected', selection)
  },
})
const projectFolders = createProjectFolders({ dialog, mainWindow: windows.main })
const localAiTasks = createLocalAiTasks({
  apiBaseUrl,
  fetch: fetchInSession,
  findAiSource: projectFolders.findAiSource,
  requireAccess: requireLocalAiAccess,
  run: runLocalAiTask,
})
const updates = createUpdateController({
  currentVersion: app.getVersion(),
  platform,
  arch: updateArch(app, platform, arch),
  manifestUrl: configuration.versionManifestUrl,
  cacheDir: join(profile.folder, 'updates'),
  fetcher: fetch,
  createUpdater: (feedUrl) => createApplicationUpdater(platform, feedUrl),
  canAutoUpdate: () => canReplaceApplication(app, platform),
  beforeInstall: async (mode) => {
    await quitSequence.begin()
    if (mode === 'installer') app.quit()
  },
  onInstallFailed: quitSequence.cancel,
  openInstaller: async (file) => {
    if ((await shell.openPath(file)) === '') return
    throw new Error(
      nativeText('설치 창을 열지 못했습니다. 홈페이지에서 설치 파일을 내려받아 주세요.'),
    )
  },
  onChange: (state) => windows.known.broadcast('quorvane:update-state', state),
})
const requiredUpdate = createRequiredUpdate({
  session: appSession,
  currentVersion: app.getVersion(),
  manifestUrl: configuration.versionManifestUrl,
  apiOrigin,
  platform,
  findInstaller: updates.findInstaller,
})

app.on('open-url', (event, url) => {
  event.preventDefault()
  protocolUrls.consumeProtocolUrl(url)
})
argv.forEach(protocolUrls.consumeProtocolUrl)

if (app.requestSingleInstanceLock()) {
  app.on('second-instance', (_event, otherArguments) => {
    otherArguments.forEach(protocolUrls.consumeProtocolUrl)
    windows.main.reveal()
  })
  app.on('activate', windows.main.reveal)
  app.on('browser-window-focus', menu.refreshStartupMenu)
  app.on('window-all-closed', () => {
    if (platform !== 'darwin') app.quit()
  })
  // Waiting here would block the readiness that is waited for.
  app.whenReady().then(startApp).catch(endFailedStart)
} else {
  app.quit()
}

async function startApp(): Promise<void> {
  await startup.initialize().catch((error: unknown) => {
    console.warn('Quorvane startup registration failed:', failureMessage(error, ''))
  })
  await cookieSession.restoreSession()
  cookieSession.watchCookies()
  quitSequence.start()

  const trust = { appOrigin, isKnownPage: windows.known.has }
  installPagePermissions(appSession(), trust)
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
  const handlers = createChannelHandlers({
    version: app.getVersion(),
    windows,
    language,
    startup,
    updates,
    requiredUpdate,
    protocolUrls,
    cookieSession,
    notifications,
    relay,
    endpointTester,
    sealer: createTextSealer({ safeStorage, platform }),
    projectFolders,
    localAiTasks,
    links,
    shell,
  })
  installIpc({ ipcMain, ...trust }, handlers)
  menu.installMenu()
  menu.refreshStartupMenu()
  if (isInstalled) app.setAsDefaultProtocolClient('quorvane')
  await windows.main.createMainWindow()
}

/** The one browser session of both windows. */
function appSession() {
  return session.fromPartition('persist:quorvane')
}

/** Asks the network itself, past the bundle server. */
function fetchInSession(request: string | Request, init?: RequestInit): Promise<Response> {
  return appSession().fetch(request, { ...init, bypassCustomProtocolHandlers: true })
}

function pushPendingToken(): void {
  const pending = protocolUrls.getPendingToken()
  if (pending !== null) windows.main.send('quorvane:desktop-social-auth-token', pending)
}

/** A start that the user can put right ends with the one sentence that says how. */
function orRefuseStart<Value>(step: () => Value): Value {
  try {
    return step()
  } catch (error) {
    const sentence = failureMessage(error, '')
    console.error(sentence)
    dialog.showErrorBox(nativeText('Quorvane 실행 실패'), sentence)
    process.exit(1)
  }
}

function endFailedStart(error: unknown): void {
  console.error('Quorvane startup failed:', error)
  dialog.showErrorBox(
    nativeText('Quorvane 실행 실패'),
    nativeText('앱을 시작하지 못했습니다. 다시 실행하거나 앱을 재설치해 주세요.'),
  )
  app.quit()
}
