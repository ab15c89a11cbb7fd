import type { ComponentType } from 'react'
import type { FrameOffer } from './frameOffer.ts'

/** All that the frame knows of a screen. It loads with the frame, so it imports nothing heavy. */
export interface Screen<Inputs = object> {
  /** Fetches the component, with its styles, when the screen is first opened. */
  readonly load: () => Promise<ComponentType<Inputs>>
  /** `owner`: starts afresh with another user or workspace. `none`: follows them by itself. */
  readonly identityKey: 'owner' | 'none'
  /**
   * `resting`: stays mounted, and is not drawn until it is shown again.
   * `following`: stays mounted and gets its inputs, since it lets layers of its own rest.
   */
  readonly whileHidden: 'unmounted' | 'resting' | 'following'
  /**
   * Callbacks may be written in place: each reaches the screen with one identity for good. Those inside an object
   * don't.
   */
  readonly inputs: (frame: FrameOffer) => NoInfer<Inputs>
}

/** Checks that the inputs fit the component; the frame only hands the one to the other. */
export function announceScreen<Inputs extends object>(screen: Screen<Inputs>): Screen {
  return screen as unknown as Screen
}
