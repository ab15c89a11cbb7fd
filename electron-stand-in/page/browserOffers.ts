const IS_MAC = navigator.platform.startsWith('Mac')
/** They save, print or close the page, or open a window of the browser. The others people need. */
const COMMANDS = IS_MAC ? /^[JNOPSTU]$/ : /^(?:[HJNOPSTUW]|F4)$/
const HELP_AND_CARET = /^F[17]$/

/** Keeps the browser's own keys and menu out of the window. The page has had them before. */
export function refuseBrowserOffers(): void {
  window.addEventListener('keydown', (event) => {
    const isCommand = IS_MAC ? event.metaKey : event.ctrlKey
    const refused = isCommand ? COMMANDS : HELP_AND_CARET
    if (refused.test(nameOf(event)) && !event.altKey) event.preventDefault()
  })
  window.addEventListener('contextmenu', (event) => {
    const [target] = event.composedPath()
    const isField = target instanceof Element && target.matches(':read-write')
    if (!isField && !getSelection()?.toString().trim()) event.preventDefault()
  })
}

/** Letters lie elsewhere on other keyboards: French people press Ctrl+Z where others press Ctrl+W. */
function nameOf({ code, keyCode }: KeyboardEvent): string {
  return /^F\d/.test(code) ? code : String.fromCharCode(keyCode)
}
