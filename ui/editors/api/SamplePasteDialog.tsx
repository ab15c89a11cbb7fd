import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import { bodyFormatOf } from '../../model/formBodies.ts'
import { JsonSampleImportDialog, XmlSampleImportDialog } from './aids/SampleImportDialog.tsx'
import { useJsonSampleImport } from './aids/useJsonSampleImport.ts'
import type { SampleImport } from './aids/useSampleImport.ts'
import { useXmlSampleImport } from './aids/useXmlSampleImport.ts'

/** Takes a sample in the format that its target has. */
export function SamplePasteDialog(paste: SampleImport) {
  const isXml = bodyFormatOf(paste.form, paste.target) === 'XML'
  return isXml ? <XmlPaste {...paste} /> : <JsonPaste {...paste} />
}

function JsonPaste(paste: SampleImport) {
  useAppLanguage()
  return <JsonSampleImportDialog {...useJsonSampleImport(paste)} />
}

function XmlPaste(paste: SampleImport) {
  useAppLanguage()
  return <XmlSampleImportDialog {...useXmlSampleImport(paste)} />
}
