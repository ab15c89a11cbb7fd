/** What the host imports as `electron` where that is not installed. */
import { app } from './app.ts'
import { createSafeStorage } from './safeStorage.ts'

export { app } from './app.ts'
export { BrowserWindow } from './browserWindow.ts'
export { dialog } from './dialog.ts'
export { ipcMain } from './ipcMain.ts'
export { Menu } from './menu.ts'
export { Notification } from './notification.ts'
export { session } from './session.ts'
export { shell } from './shell.ts'
export const safeStorage = createSafeStorage(() => app.getPath())
/** Only decides the colour behind a page that has not been drawn yet, which the browser chooses here. */
export const nativeTheme = { shouldUseDarkColors: false }
/** Only limits the size of new windows, which `BrowserWindow` does here. */
export const screen = {
  getPrimaryDisplay: () => ({ workAreaSize: { width: Infinity, height: Infinity } }),
  getAllDisplays: () => [],
}
