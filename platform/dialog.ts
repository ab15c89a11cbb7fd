import { homedir } from 'node:os'
import type {
  MessageBoxOptions,
  MessageBoxReturnValue,
  OpenDialogOptions,
  OpenDialogReturnValue,
} from 'electron'
import { ask, askNow } from './question.ts'

type WithWindow<Options> = readonly [window: unknown, options: Options] | readonly [Options]

/** Native questions. They may belong to a window, which makes no difference here. */
export const dialog = {
  showErrorBox(title: string, message: string): void {
    askNow({ title, message })
  },

  showMessageBoxSync(...parameters: WithWindow<MessageBoxOptions>): number {
    return askNow(optionsOf(parameters)).button
  },

  async showMessageBox(
    ...parameters: WithWindow<MessageBoxOptions>
  ): Promise<MessageBoxReturnValue> {
    const { button } = await ask(optionsOf(parameters))
    return { response: button, checkboxChecked: false }
  },

  async showOpenDialog(
    ...parameters: WithWindow<OpenDialogOptions>
  ): Promise<OpenDialogReturnValue> {
    const { title = '', defaultPath = homedir(), buttonLabel = 'OK' } = optionsOf(parameters)
    const buttons = ['✕', buttonLabel]
    const { button, path } = await ask(
      { title, message: title, buttons, defaultId: 1, cancelId: 0 },
      defaultPath,
    )
    return button === 1 && path
      ? { canceled: false, filePaths: [path] }
      : { canceled: true, filePaths: [] }
  },
}

function optionsOf<Options>(parameters: WithWindow<Options>): Options {
  return parameters.length === 2 ? parameters[1] : parameters[0]
}
