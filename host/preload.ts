/*
 * Builds the one object through which a page talks to the host, and puts it on the page's window.
 * Its plain values are read from the launch switches once, when the preload script runs. Its
 * functions come from two helpers: request wraps a call that gets an answer through send, and
 * subscription wraps an event that the host pushes. Both helpers are function declarations, so
 * they can be used in the object above their own place.
 */
import { contextBridge, type IpcRendererEvent, ipcRenderer } from 'electron'
import type {
  BridgeRequest,
  BridgeSubscription,
  EventChannel,
  EventChannels,
  QuorvaneDesktop,
  RequestAnswer,
  RequestArgument,
  RequestChannel,
} from '../contract/bridge.ts'
import { PUBLIC_WEB_ORIGIN } from '../contract/constants.ts'
import type { ChannelReply } from './channels.ts'
import { launchValue } from './windows/launchSwitches.ts'

/**
 * Switches that are absent fall back here, and any language but "en" becomes "ko". beginApiRead
 * exists only when its switch is "true", since spreading false adds nothing; a page has to test
 * for it before calling.
 */
const bridge: QuorvaneDesktop = {
  isDesktop: true,
  apiBaseUrl: launchValue('api-base-url') ?? PUBLIC_WEB_ORIGIN,
  appBaseUrl: launchValue('app-base-url') ?? '',
  buildMode: launchValue('build-mode') ?? 'production',
  platform: process.platform,
  customWindowControls: launchValue('custom-window-controls') === 'true',
  arch: launchValue('arch') ?? '',
  initialLanguage: launchValue('language') === 'en' ? 'en' : 'ko',
  versionManifestUrl: launchValue('version-manifest-url') ?? '',

  getWindowState: request('quorvane:get-window-state'),
  // The three window commands share one channel and differ only in the fixed argument, so whatever
  // a page passes in is dropped.
  minimizeWindow: () => send('quorvane:window-command', 'minimize'),
  toggleMaximizeWindow: () => send('quorvane:window-command', 'toggle-maximize'),
  closeWindow: () => send('quorvane:window-command', 'close'),
  getAppLanguage: request('quorvane:get-app-language'),
  setAppLanguage: request('quorvane:set-app-language'),
  getAppVersion: request('quorvane:get-app-version'),
  getStartupState: request('quorvane:get-startup-state'),
  setStartupEnabled: request('quorvane:set-startup-enabled'),
  getDesktopVersionManifest: request('quorvane:get-desktop-version-manifest'),
  downloadRequiredDesktopUpdate: request('quorvane:download-required-desktop-update'),
  getDesktopUpdateState: request('quorvane:get-update-state'),
  checkForDesktopUpdates: request('quorvane:check-for-updates'),
  installDesktopUpdate: request('quorvane:install-update'),
  getPendingDesktopSocialAuthToken: request('quorvane:get-pending-desktop-social-auth-token'),
  clearPendingDesktopSocialAuthToken: request('quorvane:clear-pending-desktop-social-auth-token'),
  clearDesktopSession: request('quorvane:clear-desktop-session'),
  setNotificationUser: request('quorvane:set-notification-user'),
  showDesktopNotification: request('quorvane:show-desktop-notification'),
  ...(launchValue('read-relay') === 'true' && {
    beginApiRead: request('quorvane:begin-api-read'),
  }),
  cancelApiRead: request('quorvane:cancel-api-read'),
  openDeveloperToolsWindow: request('quorvane:open-developer-tools-window'),
  executeEndpointTest: request('quorvane:execute-endpoint-test'),
  sealText: request('quorvane:seal-text'),
  openSealedText: request('quorvane:open-sealed-text'),
  listRemoteGitBranches: request('quorvane:list-remote-git-branches'),
  selectLocalGitRepository: request('quorvane:select-local-git-repository'),
  openGitAuthorization: request('quorvane:open-git-authorization'),
  listLocalAiClients: request('quorvane:list-local-ai-clients'),
  openLocalAiClient: request('quorvane:open-local-ai-client'),
  selectLocalAiSource: request('quorvane:select-local-ai-source'),
  runLocalAiTask: request('quorvane:run-local-ai-task'),
  cancelLocalAiTask: request('quorvane:cancel-local-ai-task'),

  onWindowStateChanged: subscription('quorvane:window-state-changed'),
  onAppLanguageChanged: subscription('quorvane:language-changed'),
  onStartupState: subscription('quorvane:startup-state'),
  onDesktopUpdateState: subscription('quorvane:update-state'),
  onDesktopNotificationSelected: subscription('quorvane:desktop-notification-selected'),
  onLocalAiTaskProgress: subscription('quorvane:local-ai-task-progress'),
  onDesktopSocialAuthToken: subscription('quorvane:desktop-social-auth-token'),
}

// Needs context isolation to be on, otherwise Electron throws here.
contextBridge.exposeInMainWorld('quorvaneDesktop', bridge)

/**
 * Called while the object is built, it only binds the channel name; nothing is sent until the page
 * calls the function it returns.
 */
function request<Name extends RequestChannel>(channel: Name) {
  return ((argument: RequestArgument<Name>) => send(channel, argument)) as BridgeRequest<Name>
}

async function send<Name extends RequestChannel>(
  channel: Name,
  argument: RequestArgument<Name>,
): Promise<RequestAnswer<Name>> {
  // The host reports a failure as a value in the reply. An error thrown in a handler would arrive
  // with Electron's own words put before its message.
  const reply: ChannelReply = await ipcRenderer.invoke(channel, argument)
  // Turned back into a rejection here, with the message exactly as the host wrote it. The class of
  // the original error is lost.
  if ('failure' in reply) throw new Error(reply.failure)
  return reply.answer as RequestAnswer<Name>
}

function subscription<Name extends EventChannel>(channel: Name): BridgeSubscription<Name> {
  return (callback) => {
    // Fails at the moment of subscribing, not later when the first event arrives.
    if (typeof callback !== 'function') throw new TypeError('callback must be a function')
    // Keeps the IPC event, and the sender it carries, away from the page. Each subscription gets a
    // listener of its own, so the same callback subscribed twice runs twice.
    const listener = (_event: IpcRendererEvent, payload: EventChannels[Name]) => callback(payload)
    ipcRenderer.on(channel, listener)
    return () => {
      // Must be given the same listener that was added; the callback itself was never registered
      // and would match nothing.
      ipcRenderer.removeListener(channel, listener)
    }
  }
}
