import type {
  LocalAiChatResult,
  LocalAiClientStatus,
  LocalAiImportResult,
  LocalAiSourceHandle,
  LocalAiTaskProgress,
  LocalAiTaskRequest,
} from './ai.ts'
import type { EndpointTestRequest, EndpointTestResult } from './api/endpointTest.ts'
import type { LocalAiProviderId } from './api/git.ts'
import type {
  AppLanguage,
  DesktopNotificationPayload,
  DesktopNotificationSelection,
  DesktopSessionEnd,
  DesktopSocialAuthToken,
  DesktopStartupState,
  DesktopUpdateState,
  DesktopVersionCheck,
  DesktopWindowCommand,
  DesktopWindowState,
  DeveloperToolsRequest,
  GitRepositoryInspection,
} from './desktop.ts'

/** Every request a page may send to the host: channel, argument, answer. */
export interface RequestChannels {
  readonly 'quorvane:get-window-state': Channel<void, DesktopWindowState>
  readonly 'quorvane:window-command': Channel<DesktopWindowCommand, true>
  readonly 'quorvane:get-app-language': Channel<void, AppLanguage>
  readonly 'quorvane:set-app-language': Channel<AppLanguage, AppLanguage>
  readonly 'quorvane:get-app-version': Channel<void, string>
  readonly 'quorvane:get-startup-state': Channel<void, DesktopStartupState>
  readonly 'quorvane:set-startup-enabled': Channel<boolean, DesktopStartupState>
  readonly 'quorvane:get-desktop-version-manifest': Channel<void, DesktopVersionCheck>
  readonly 'quorvane:download-required-desktop-update': Channel<string, true>
  readonly 'quorvane:get-update-state': Channel<void, DesktopUpdateState>
  readonly 'quorvane:check-for-updates': Channel<void, DesktopUpdateState>
  readonly 'quorvane:install-update': Channel<void, true>
  readonly 'quorvane:get-pending-desktop-social-auth-token': Channel<
    void,
    DesktopSocialAuthToken | null
  >
  readonly 'quorvane:clear-pending-desktop-social-auth-token': Channel<string, true>
  readonly 'quorvane:clear-desktop-session': Channel<DesktopSessionEnd, true>
  readonly 'quorvane:set-notification-user': Channel<number | null, boolean>
  readonly 'quorvane:show-desktop-notification': Channel<DesktopNotificationPayload, boolean>
  readonly 'quorvane:begin-api-read': Channel<string, true>
  readonly 'quorvane:cancel-api-read': Channel<string, boolean>
  readonly 'quorvane:open-developer-tools-window': Channel<DeveloperToolsRequest, true>
  readonly 'quorvane:execute-endpoint-test': Channel<EndpointTestRequest, EndpointTestResult>
  readonly 'quorvane:seal-text': Channel<string, string | null>
  readonly 'quorvane:open-sealed-text': Channel<string, string | null>
  readonly 'quorvane:list-remote-git-branches': Channel<string, GitRepositoryInspection>
  readonly 'quorvane:select-local-git-repository': Channel<void, GitRepositoryInspection | null>
  readonly 'quorvane:open-git-authorization': Channel<string, true>
  readonly 'quorvane:list-local-ai-clients': Channel<void, readonly LocalAiClientStatus[]>
  readonly 'quorvane:open-local-ai-client': Channel<LocalAiProviderId, true>
  readonly 'quorvane:select-local-ai-source': Channel<void, LocalAiSourceHandle | null>
  readonly 'quorvane:run-local-ai-task': Channel<
    LocalAiTaskRequest,
    LocalAiImportResult | LocalAiChatResult
  >
  readonly 'quorvane:cancel-local-ai-task': Channel<string, boolean>
}

interface Channel<Argument, Answer> {
  readonly argument: Argument
  readonly answer: Answer
}

export type RequestChannel = keyof RequestChannels
export type RequestArgument<Name extends RequestChannel> = RequestChannels[Name]['argument']
export type RequestAnswer<Name extends RequestChannel> = RequestChannels[Name]['answer']

/** What the host pushes to pages, by channel. Nothing is replayed. */
export interface EventChannels {
  readonly 'quorvane:window-state-changed': DesktopWindowState
  readonly 'quorvane:language-changed': AppLanguage
  readonly 'quorvane:startup-state': DesktopStartupState
  readonly 'quorvane:update-state': DesktopUpdateState
  readonly 'quorvane:desktop-notification-selected': DesktopNotificationSelection
  readonly 'quorvane:local-ai-task-progress': LocalAiTaskProgress
  readonly 'quorvane:desktop-social-auth-token': DesktopSocialAuthToken
}

export type EventChannel = keyof EventChannels

/** Values that the host passes to each page when its window is created. */
export interface DesktopLaunchValues {
  readonly isDesktop: true
  readonly apiBaseUrl: string
  readonly appBaseUrl: string
  readonly buildMode: string
  readonly platform: string
  readonly customWindowControls: boolean
  readonly arch: string
  readonly initialLanguage: AppLanguage
  readonly versionManifestUrl: string
}

export type BridgeRequest<Name extends RequestChannel> =
  RequestArgument<Name> extends void
    ? () => Promise<RequestAnswer<Name>>
    : (argument: RequestArgument<Name>) => Promise<RequestAnswer<Name>>

/** Returns the function that ends the subscription. */
export type BridgeSubscription<Name extends EventChannel> = (
  callback: (payload: EventChannels[Name]) => void,
) => () => void

/** The global `quorvaneDesktop` of every page in a window of the host; a plain browser has none. */
export interface QuorvaneDesktop extends DesktopLaunchValues {
  readonly getWindowState: BridgeRequest<'quorvane:get-window-state'>
  readonly minimizeWindow: () => Promise<true>
  readonly toggleMaximizeWindow: () => Promise<true>
  readonly closeWindow: () => Promise<true>
  readonly getAppLanguage: BridgeRequest<'quorvane:get-app-language'>
  readonly setAppLanguage: BridgeRequest<'quorvane:set-app-language'>
  readonly getAppVersion: BridgeRequest<'quorvane:get-app-version'>
  readonly getStartupState: BridgeRequest<'quorvane:get-startup-state'>
  readonly setStartupEnabled: BridgeRequest<'quorvane:set-startup-enabled'>
  readonly getDesktopVersionManifest: BridgeRequest<'quorvane:get-desktop-version-manifest'>
  readonly downloadRequiredDesktopUpdate: BridgeRequest<'quorvane:download-required-desktop-update'>
  readonly getDesktopUpdateState: BridgeRequest<'quorvane:get-update-state'>
  readonly checkForDesktopUpdates: BridgeRequest<'quorvane:check-for-updates'>
  readonly installDesktopUpdate: BridgeRequest<'quorvane:install-update'>
  readonly getPendingDesktopSocialAuthToken: BridgeRequest<'quorvane:get-pending-desktop-social-auth-token'>
  readonly clearPendingDesktopSocialAuthToken: BridgeRequest<'quorvane:clear-pending-desktop-social-auth-token'>
  readonly clearDesktopSession: BridgeRequest<'quorvane:clear-desktop-session'>
  readonly setNotificationUser: BridgeRequest<'quorvane:set-notification-user'>
  readonly showDesktopNotification: BridgeRequest<'quorvane:show-desktop-notification'>
  /** Missing where no relay runs: reads are then sent without registration. */
  readonly beginApiRead?: BridgeRequest<'quorvane:begin-api-read'>
  readonly cancelApiRead: BridgeRequest<'quorvane:cancel-api-read'>
  readonly openDeveloperToolsWindow: BridgeRequest<'quorvane:open-developer-tools-window'>
  readonly executeEndpointTest: BridgeRequest<'quorvane:execute-endpoint-test'>
  /** A text of up to 1 MiB in a form that may be stored; null where this computer can't seal. */
  readonly sealText: BridgeRequest<'quorvane:seal-text'>
  /** Null for what was not sealed here. */
  readonly openSealedText: BridgeRequest<'quorvane:open-sealed-text'>
  readonly listRemoteGitBranches: BridgeRequest<'quorvane:list-remote-git-branches'>
  readonly selectLocalGitRepository: BridgeRequest<'quorvane:select-local-git-repository'>
  readonly openGitAuthorization: BridgeRequest<'quorvane:open-git-authorization'>
  readonly listLocalAiClients: BridgeRequest<'quorvane:list-local-ai-clients'>
  readonly openLocalAiClient: BridgeRequest<'quorvane:open-local-ai-client'>
  readonly selectLocalAiSource: BridgeRequest<'quorvane:select-local-ai-source'>
  readonly runLocalAiTask: BridgeRequest<'quorvane:run-local-ai-task'>
  readonly cancelLocalAiTask: BridgeRequest<'quorvane:cancel-local-ai-task'>
  readonly onWindowStateChanged: BridgeSubscription<'quorvane:window-state-changed'>
  readonly onAppLanguageChanged: BridgeSubscription<'quorvane:language-changed'>
  readonly onStartupState: BridgeSubscription<'quorvane:startup-state'>
  readonly onDesktopUpdateState: BridgeSubscription<'quorvane:update-state'>
  readonly onDesktopNotificationSelected: BridgeSubscription<'quorvane:desktop-notification-selected'>
  readonly onLocalAiTaskProgress: BridgeSubscription<'quorvane:local-ai-task-progress'>
  readonly onDesktopSocialAuthToken: BridgeSubscription<'quorvane:desktop-social-auth-token'>
}
