import { FlaskConical, History } from 'lucide-react'
import { useState } from 'react'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { failed, muted } from '../../../core/message.ts'
import { DocumentReading } from '../../reading/DocumentReading.tsx'
import { DocumentViewerHeader } from '../../strip/DocumentViewerHeader.tsx'
import { MoreMenu } from '../../strip/MoreMenu.tsx'
import { sampleReadingDocument } from '../sampleReadings.ts'
import { sheetSetting } from '../sheetSetting.ts'

/**
 * The reading view. `document` names a sample (`long` has `rows` fields),
 * `value` is put into its request, `draft=rejected`
 * fills the strip, and `panes=3` keeps three mounted, of which "수정 시작" shows the next.
 */
export default function ReadingPage() {
  const t = useTranslator()
  const [document] = useState(() =>
    sampleReadingDocument(sheetSetting('document') ?? 'api', sheetSetting('value')),
  )
  const [shownPane, setShownPane] = useState(0)
  const [message, setMessage] = useState(muted(''))
  const panes = [...Array(Number(sheetSetting('panes') ?? 1)).keys()]
  const isRejected = sheetSetting('draft') === 'rejected'
  const report = () => setMessage(muted('현재 공식 문서의 구조를 한 화면에서 확인합니다.'))
  const refuse = () => setMessage(failed('카테고리 정보를 불러오지 못했습니다.'))

  const actions = (
    <>
      <Button kind="ghost" icon={FlaskConical} onClick={report}>
        {t('테스트 콘솔')}
      </Button>
      <Button icon={History}>{t('버전 보기')}</Button>
      <Button kind="primary" onClick={() => setShownPane((shownPane + 1) % panes.length)}>
        {t('수정 시작')}
      </Button>
      <MoreMenu actions={[{ label: t('삭제'), isDestructive: true, onSelect: refuse }]} />
    </>
  )
  return panes.map((pane) => (
    <div key={pane} style={{ display: pane === shownPane ? 'flex' : 'none' }}>
      <DocumentReading
        document={document}
        place="workspace"
        onTest={report}
        strip={
          <DocumentViewerHeader
            document={document}
            strip={{
              workspaceName: 'Partner API',
              status: 'PUBLISHED',
              draftStatus: isRejected ? 'REJECTED' : null,
              reviewComment: isRejected ? 'Name the time zone.\nAnd the currency.' : null,
              message,
              actions,
            }}
          />
        }
      />
    </div>
  ))
}
