import type { Shell } from 'electron'
import type { ChannelHandlers } from './channels.ts'
import type { CookieSession } from './cookieSession.ts'
import type { EndpointTester } from './endpointTest.ts'
import { inspectLocalGitRepository, listRemoteGitBranches } from './integrations/git/inspect.ts'
import { isGitAuthorizationUrl } from './integrations/gitAuthorization.ts'
import { inspectLocalAiClients, openLocalAiClient } from './integrations/localAi/clients.ts'
import type { LocalAiTasks } from './integrations/localAi/tasks.ts'
import type { ProjectFolders } from './integrations/projectFolders.ts'
import type { LanguageController } from './language.ts'
import type { StartupController } from './launchAtLogin.ts'
import type { NotificationController } from './notifications.ts'
import type { ProtocolUrls } from './protocolUrls.ts'
import type { ApiReadRelay } from './readRelay.ts'
import type { TextSealer } from './secureStorage.ts'
import { nativeText } from './texts.ts'
import type { UpdateController } from './updates/controller.ts'
import type { RequiredUpdate } from './updates/requiredUpdate.ts'
import type { ExternalLinks } from './windows/externalLinks.ts'
import type { Windows } from './windows/windows.ts'

interface HostServices {
  readonly version: string
  readonly windows: Windows
  readonly language: LanguageController
  readonly startup: StartupController
  readonly updates: UpdateController
  readonly requiredUpdate: RequiredUpdate
  readonly protocolUrls: ProtocolUrls
  readonly cookieSession: CookieSession
  readonly notifications: NotificationController
  readonly relay: ApiReadRelay
  readonly endpointTester: EndpointTester
  readonly sealer: TextSealer
  readonly projectFolders: ProjectFolders
  readonly localAiTasks: LocalAiTasks
  readonly links: ExternalLinks
  readonly shell: Pick<Shell, 'openPath'>
}

/** Which part of the host answers which request of a page. */
export function createChannelHandlers(host: HostServices): ChannelHandlers {
  const { windows, language, startup, updates, requiredUpdate, protocolUrls, notifications } = host
  const { relay, projectFolders, localAiTasks } = host
  const isMainPage = (pageId: number) => windows.main.current()?.webContents.id === pageId
  return {
    'quorvane:get-window-state': (_, page) => windows.controller.getState(page),
    'quorvane:window-command': (action, page) => windows.controller.command(page, action),
    'quorvane:open-developer-tools-window': windows.openDeveloperTools,

    'quorvane:get-app-language': language.getLanguage,
    'quorvane:set-app-language': language.setLanguage,
    'quorvane:get-app-version': () => host.version,
    'quorvane:get-startup-state': startup.getState,
    'quorvane:set-startup-enabled': startup.setEnabled,

    'quorvane:get-update-state': updates.getState,
    'quorvane:check-for-updates': updates.check,
    'quorvane:install-update': updates.install,
    'quorvane:get-desktop-version-manifest': requiredUpdate.getVersionManifest,
    'quorvane:download-required-desktop-update': requiredUpdate.downloadInstaller,

    'quorvane:get-pending-desktop-social-auth-token': protocolUrls.getPendingToken,
    'quorvane:clear-pending-desktop-social-auth-token': protocolUrls.clearToken,
    'quorvane:clear-desktop-session': async (end) => {
      notifications.clear()
      // The first refusal of a start comes before its page could use the sign-in that started it.
      if (end !== 'refused') protocolUrls.forgetToken()
      return await host.cookieSession.clear()
    },

    'quorvane:set-notification-user': (id, page) =>
      isMainPage(page.id) && notifications.setUser(id),
    'quorvane:show-desktop-notification': (payload, page) =>
      isMainPage(page.id) && notifications.show(payload),

    'quorvane:begin-api-read': (id, page) => relay.begin(id, page.id),
    'quorvane:cancel-api-read': (id, page) => relay.cancel(id, page.id),
    'quorvane:execute-endpoint-test': host.endpointTester.executeEndpointTest,
    'quorvane:seal-text': host.sealer.sealText,
    'quorvane:open-sealed-text': host.sealer.openSealedText,

    'quorvane:list-remote-git-branches': (address) => listRemoteGitBranches(address),
    'quorvane:select-local-git-repository': async () => {
      const folder = await projectFolders.chooseGitProject()
      return folder === null ? null : inspectLocalGitRepository(folder, { metadataOnly: true })
    },
    'quorvane:open-git-authorization': async (url): Promise<true> => {
      if (!isGitAuthorizationUrl(url)) {
        throw new Error(nativeText('허용되지 않은 Git 인증 주소입니다.'))
      }
      await host.links.openExternal(url)
      return true
    },

    'quorvane:list-local-ai-clients': () => inspectLocalAiClients(),
    'quorvane:open-local-ai-client': (provider) => openLocalAiClient(provider, host.shell.openPath),
    'quorvane:select-local-ai-source': projectFolders.attachAiSource,
    'quorvane:run-local-ai-task': localAiTasks.runTask,
    'quorvane:cancel-local-ai-task': (taskId, page) => localAiTasks.cancelTask(taskId, page.id),
  }
}
