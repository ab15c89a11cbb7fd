/**
 * Lets a test stand in for the user and the operating system: it hears what would appear outside of
 * the windows, and answers.
 */

export type Observation =
  | { readonly kind: 'question'; readonly title: string; readonly message: string }
  | { readonly kind: 'folder'; readonly title: string }
  | { readonly kind: 'opened'; readonly target: string }
  | { readonly kind: 'notification'; readonly title: string; readonly body: string }

export type ObserverCommand =
  /** The number of a button or the path of a folder, for the next question. */
  | { readonly kind: 'answer'; readonly value: number | string }
  /** A click on the menu item or the notification of that name. */
  | { readonly kind: 'menu' | 'notification'; readonly value: string }
  /** From now on the system shows no notifications. */
  | { readonly kind: 'refuse-notifications'; readonly value: '' }
  /** Ends the application without asking anybody. */
  | { readonly kind: 'exit'; readonly value: '' }

export const isObserved = process.env.QUORVANE_OBSERVED === 'true' && process.send !== undefined

const answers: (number | string)[] = []
const reactions = new Map<string, (name: string) => void>()

if (isObserved) {
  process.on('message', ({ kind, value }: ObserverCommand) => {
    if (kind === 'answer') answers.push(value)
    else reactions.get(kind)?.(value)
  })
  // The test has died, and nobody else would end the application.
  process.once('disconnect', () => reactions.get('exit')?.(''))
  process.channel?.unref()
}

export function report(observation: Observation): void {
  process.send?.(observation)
}

export function nextAnswer(): number | string | undefined {
  return answers.shift()
}

export function onCommand(
  kind: Exclude<ObserverCommand['kind'], 'answer'>,
  react: (name: string) => void,
): void {
  reactions.set(kind, react)
}
