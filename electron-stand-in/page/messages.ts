/** What the preload's world of a page tells the host. */
export type PageMessage =
  | {
      readonly kind: 'invoke'
      readonly id: number
      readonly channel: string
      readonly arguments: readonly unknown[]
      /** The address at the moment of the call, which may differ from the one that was loaded. */
      readonly url: string
    }
  | { readonly kind: 'open-window'; readonly url: string }
  | { readonly kind: 'navigate'; readonly url: string }
  | { readonly kind: 'notification'; readonly id: number; readonly event: NotificationEvent }
  | WindowMessage

export type NotificationEvent = 'show' | 'click' | 'close' | 'failed'

/** What concerns the window around the page. */
export type WindowMessage =
  { readonly kind: 'window'; readonly isFocused: boolean } | ({ readonly kind: 'key' } & PressedKey)

export interface PressedKey {
  readonly key: string
  readonly control: boolean
  readonly command: boolean
  readonly alt: boolean
  readonly shift: boolean
}

/** What the host tells the preload's world. */
export type HostMessage =
  | { readonly kind: 'answer'; readonly id: number; readonly value: unknown }
  | { readonly kind: 'failure'; readonly id: number; readonly message: string }
  | { readonly kind: 'event'; readonly channel: string; readonly arguments: readonly unknown[] }
  | { readonly kind: 'notify'; readonly id: number; readonly title: string; readonly body: string }
  | { readonly kind: 'withdraw'; readonly id: number }

export interface PreloadLaunch {
  readonly argv: readonly string[]
  readonly platform: string
}

/** The function through which the preload's world reaches the host. Pages do not have it. */
export const BINDING = 'tellHost'
export const PRELOAD_WORLD = 'preload'

/** The event with which the preload's world hands the page's world their common node. */
export const INTRODUCTION = 'preload-introduction'

/** What a native dialog shows. */
export interface Question {
  readonly title: string
  readonly message: string
  readonly detail: string
  readonly buttons: readonly string[]
  readonly defaultId: number
  readonly cancelId: number
  /** Asks for a folder too, and proposes this one. */
  readonly path?: string | undefined
}

export interface Answer {
  readonly button: number
  readonly path?: string
}
