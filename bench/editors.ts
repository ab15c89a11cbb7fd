// Whether a large document feels like a small one while it is edited.
import { startSheet } from '../e2e/support/sheet.ts'
import { measureGuide } from './editors/guide.ts'
import { measureLargeBodies } from './editors/largeBodies.ts'
import { measureXmlEditor } from './editors/xml.ts'

const sheet = await startSheet()
try {
  await measureXmlEditor(sheet.open)
  await measureGuide(sheet.open)
} finally {
  await sheet.end()
}
await measureLargeBodies()
