// Whether a large document feels like a small one while it is edited.
import { launchBrowser } from '../e2e/support/browser.ts'
import { SHEET_WINDOW, startSheet } from '../e2e/support/sheet.ts'
import { measureGuide } from './editors/guide.ts'
import { measureLargeBodies } from './editors/largeBodies.ts'
import { measureXmlEditor } from './editors/xml.ts'

const browser = await launchBrowser()
const sheet = await startSheet(() => browser.newPage(SHEET_WINDOW))
try {
  await measureXmlEditor(sheet.open)
  await measureGuide(sheet.open)
} finally {
  await browser.close()
  await sheet.end()
}
await measureLargeBodies()
