import { GuideHtmlView } from '../../reading/guide/GuideHtmlView.tsx'
import { SAMPLE_BLOCKS } from '../sampleGuideMarkup.ts'
import './guidePages.css'

/** Every kind of block as it reads. */
export default function GuideMarkupPage() {
  return (
    <div className="guide-sheet">
      <GuideHtmlView content={SAMPLE_BLOCKS} allowTables allowStructuredBlocks />
    </div>
  )
}
