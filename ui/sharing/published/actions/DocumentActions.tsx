import { FlaskConical, GitCompareArrows, Globe, Send } from 'lucide-react'
import type { PublishedDocumentDetail } from '../../../../contract/api/published.ts'
import { Button } from '../../../core/components/Button.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { useScreenContext } from '../../../core/screens/screenContext.ts'
import { MoreMenu } from '../../../editors/strip/MoreMenu.tsx'
import { exportActions } from '../../ExportButtons.tsx'
import type { Exports } from '../../useExports.ts'
import { documentSubject } from './shareSubject.ts'
import type { Sharing } from './useSharing.ts'

interface DocumentActionsProps {
  readonly detail: PublishedDocumentDetail
  readonly exports: Exports
  /** Only for those who may share. */
  readonly onShare?: Sharing['open']
  readonly onCompare: () => void
  readonly onTest: () => void
}

export function DocumentActions({
  detail,
  exports,
  onShare,
  onCompare,
  onTest,
}: DocumentActionsProps) {
  const t = useTranslator()
  const workspaceName = useScreenContext().workspace.name
  const test = { label: t('테스트 콘솔'), icon: FlaskConical, onSelect: onTest }
  return (
    <>
      <Button icon={GitCompareArrows} onClick={onCompare}>
        {t('변경 비교')}
      </Button>
      {onShare && (
        <>
          <Button icon={Send} onClick={() => onShare('direct', documentSubject(detail))}>
            {t('직접 공유::action')}
          </Button>
          <Button icon={Globe} onClick={() => onShare('link', documentSubject(detail))}>
            {t('공개 링크')}
          </Button>
        </>
      )}
      <MoreMenu
        busy={exports.isExporting}
        actions={[
          ...(detail.documentType === 'API' ? [test] : []),
          ...exportActions(exports, { sourceType: 'DOCUMENT', workspaceName, detail }),
        ]}
      />
    </>
  )
}
