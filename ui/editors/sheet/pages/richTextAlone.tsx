import { RichTextEditor } from '../../richText/RichTextEditor.tsx'
import { longRichText } from '../sampleGuideMarkup.ts'
import { sheetSetting } from '../sheetSetting.ts'
import './guidePages.css'

/** What benchmarks compare with: a text of as many `letters`, and nobody who listens. */
export default function RichTextAlonePage() {
  return (
    <div className="guide-sheet">
      <RichTextEditor
        label="Text"
        initialValue={longRichText(Number(sheetSetting('letters')))}
        onChange={() => {}}
      />
    </div>
  )
}
