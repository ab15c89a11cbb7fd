import type { MenuItemConstructorOptions } from 'electron'
import { app } from './app.ts'
import { windowEvents } from './browserWindow.ts'
import { onCommand } from './observer.ts'
import type { PressedKey } from './page/messages.ts'

type ItemOptions = Omit<MenuItemConstructorOptions, 'click' | 'submenu'> & {
  readonly click?: (item: MenuItem) => void
  readonly submenu?: readonly ItemOptions[]
}

const ROLE_SHORTCUTS: Partial<Record<string, string>> = { quit: 'CommandOrControl+Q' }

let applicationMenu: Menu | null = null

/** The application menu as data. It has no bar, since the browser offers none, but its shortcuts work. */
export class Menu {
  readonly items: readonly MenuItem[]

  private constructor(items: readonly MenuItem[]) {
    this.items = items
  }

  static buildFromTemplate(template: readonly ItemOptions[]): Menu {
    return new Menu(template.map((options) => new MenuItem(options)))
  }

  static setApplicationMenu(menu: Menu | null): void {
    applicationMenu = menu
  }

  static getApplicationMenu(): Menu | null {
    return applicationMenu
  }

  getMenuItemById(id: string): MenuItem | null {
    return this.find((item) => item.id === id) ?? null
  }

  find(isWanted: (item: MenuItem) => boolean): MenuItem | undefined {
    for (const item of this.items) {
      const found = isWanted(item) ? item : item.submenu?.find(isWanted)
      if (found) return found
    }
    return undefined
  }
}

class MenuItem {
  readonly id: string | undefined
  readonly label: string
  readonly submenu: Menu | undefined
  readonly shortcut: string | undefined
  enabled: boolean
  checked: boolean
  readonly #options: ItemOptions

  constructor(options: ItemOptions) {
    this.#options = options
    this.id = options.id
    this.label = options.label ?? ''
    this.submenu = options.submenu && Menu.buildFromTemplate(options.submenu)
    this.shortcut = options.accelerator ?? ROLE_SHORTCUTS[options.role ?? '']
    this.enabled = options.enabled ?? true
    this.checked = options.checked ?? false
  }

  choose(): void {
    if (!this.enabled) return
    const { type, role, click } = this.#options
    if (type === 'checkbox') this.checked = !this.checked
    if (role === 'quit') void app.quit()
    click?.(this)
  }
}

windowEvents.on('key', (pressed: PressedKey) => {
  const isPressed = ({ shortcut }: MenuItem) => shortcut !== undefined && matches(shortcut, pressed)
  applicationMenu?.find(isPressed)?.choose()
})

onCommand('menu', (label) => applicationMenu?.find((item) => item.label === label)?.choose())

/** Shortcuts are written like "CommandOrControl+Shift+1". */
function matches(shortcut: string, pressed: PressedKey): boolean {
  const parts = shortcut.split('+')
  const isMac = process.platform === 'darwin'
  const wants = (...names: string[]) => names.some((name) => parts.includes(name))
  return (
    parts.at(-1)?.toLowerCase() === pressed.key.toLowerCase() &&
    pressed.command === (wants('Command') || (isMac && wants('CommandOrControl'))) &&
    pressed.control === (wants('Control') || (!isMac && wants('CommandOrControl'))) &&
    pressed.alt === wants('Alt') &&
    pressed.shift === wants('Shift')
  )
}
