import type { QuorvaneDesktop } from '../../../contract/bridge.ts'

type BridgeStub = Readonly<Partial<Record<keyof QuorvaneDesktop, unknown>>>

/** Gives the page a desktop host that can do what the test needs, or takes it away again. */
export function stubDesktop(members: BridgeStub | null): void {
  const value = members && { ...LANGUAGE_MEMBERS, isDesktop: true, ...members }
  if (value) Object.defineProperty(window, 'quorvaneDesktop', { configurable: true, value })
  else Reflect.deleteProperty(window, 'quorvaneDesktop')
}

/** Every component that shows text follows the host's language. */
const LANGUAGE_MEMBERS: BridgeStub = {
  getAppLanguage: () => new Promise(() => {}),
  onAppLanguageChanged: () => () => {},
}
