import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import {
  JsonSampleImportDialog,
  XmlSampleImportDialog,
} from '../../model/aids/SampleImportDialog.tsx'
import { useJsonSampleImport } from '../../model/aids/useJsonSampleImport.ts'
import type { SampleImport } from '../../model/aids/useSampleImport.ts'
import { useXmlSampleImport } from '../../model/aids/useXmlSampleImport.ts'
import { bodyFormatOf } from '../../model/formBodies.ts'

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
