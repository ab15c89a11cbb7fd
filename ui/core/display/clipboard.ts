import { promptForText } from '../dialogs/decisionQueue.ts'
import { translate } from '../language/translate.ts'

/** Where the page can't copy, the text is shown for copying by hand. Fails when the platform refuses. */
export async function copyToClipboard(text: string): Promise<void> {
  // Missing on pages that are not served safely, whatever the type says.
  const clipboard: Clipboard | undefined = navigator.clipboard
  if (clipboard) await clipboard.writeText(text)
  else if (!copyFromField(text)) {
    await promptForText(translate('내용을 복사해 주세요.'), text, { readOnly: true })
  }
}

/** The older way: the page copies what is selected. Focus and selection end up where they were. */
function copyFromField(text: string): boolean {
  const focused = document.activeElement
  const selection = document.getSelection()
  const { anchorNode = null, anchorOffset = 0, focusNode = null, focusOffset = 0 } = selection ?? {}
  const field = document.createElement('textarea')
  field.value = text
  field.readOnly = true
  field.style.cssText = 'position: fixed; inset: 0 auto auto 0; opacity: 0'
  // Beside the pressed button: while a dialog is open, the page around it may take no focus.
  const place = focused?.parentElement ?? document.body
  place.append(field)
  field.select()
  const isCopied = document.execCommand('copy')
  field.remove()
  if (anchorNode && focusNode) {
    selection?.setBaseAndExtent(anchorNode, anchorOffset, focusNode, focusOffset)
  }
  if (focused instanceof HTMLElement) focused.focus({ preventScroll: true })
  return isCopied
}
