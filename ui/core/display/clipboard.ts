import { promptForText } from '../dialogs/decisionQueue.ts'
import { translate } from '../language/translate.ts'

/** Without a clipboard the text is shown for copying by hand. Fails when the platform refuses. */
export async function copyToClipboard(text: string): Promise<void> {
  // Missing on pages that are not served safely, whatever the type says.
  const clipboard: Clipboard | undefined = navigator.clipboard
  if (clipboard) await clipboard.writeText(text)
  else await promptForText(translate('내용을 복사해 주세요.'), text, { readOnly: true })
}
