import { homedir } from 'node:os'
import type {
  MessageBoxOptions,
  MessageBoxReturnValue,
  OpenDialogOptions,
  OpenDialogReturnValue,
} from 'electron'
import type { BrowserWindow } from './browserWindow.ts'
import { givenAnswer } from './events.ts'
import { ask } from './question.ts'

type WithWindow<Options> = readonly [window: BrowserWindow, options: Options] | readonly [Options]

/** Settles once people have read all errors: until then, the application must not end. */
export let errorsRead: Promise<unknown> = Promise.resolve()

/** Native questions. One that belongs to a window stands over it. */
export const dialog = {
  showErrorBox(title: string, message: string): void {
    errorsRead = Promise.all([errorsRead, ask({ title, message })])
  },

  /** Only for listeners that `isAllowedByUser` calls. */
  showMessageBoxSync(...parameters: WithWindow<MessageBoxOptions>): number {
    if (givenAnswer !== undefined) return givenAnswer
    throw dialog.showMessageBox(...parameters).then(({ response }) => response)
  },

  async showMessageBox(
    ...parameters: WithWindow<MessageBoxOptions>
  ): Promise<MessageBoxReturnValue> {
    const { over, options } = read(parameters)
    const { button } = await ask(options, over)
    return { response: button, checkboxChecked: false }
  },

  async showOpenDialog(
    ...parameters: WithWindow<OpenDialogOptions>
  ): Promise<OpenDialogReturnValue> {
    const { over, options } = read(parameters)
    const { title = '', defaultPath = homedir(), buttonLabel = 'OK' } = options
    const buttons = ['✕', buttonLabel]
    const { button, path } = await ask(
      { title, message: title, buttons, defaultId: 1, cancelId: 0, path: defaultPath },
      over,
    )
    return button === 1 && path
      ? { canceled: false, filePaths: [path] }
      : { canceled: true, filePaths: [] }
  },
}

function read<Options>(parameters: WithWindow<Options>) {
  const [window, options] = parameters.length === 2 ? parameters : [undefined, parameters[0]]
  return { over: window?.webContents, options }
}
