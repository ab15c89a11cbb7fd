import { Badge } from '../../core/components/Badge.tsx'
import { EmptyState } from '../../core/components/EmptyState.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { GUIDE_BODY } from '../../model/guide/guideBody.ts'
import { GuideHtmlView } from '../reading/guide/GuideHtmlView.tsx'
import './TextDocumentPreviewDialog.css'

interface TextDocumentPreviewDialogProps {
  readonly title: string
  readonly description: string
  readonly content: string
  readonly onClose: () => void
}

/** The guide as it will read once it is saved. */
export function TextDocumentPreviewDialog({
  title,
  description,
  content,
  onClose,
}: TextDocumentPreviewDialogProps) {
  const t = useTranslator()
  return (
    <Dialog
      className="guide-preview"
      width="columns"
      eyebrow={
        <span className="guide-preview-mark">
          <Badge>{t('문서 미리 보기')}</Badge>
        </span>
      }
      title={t('저장 전 문서 화면')}
      closeLabel={t('미리 보기 닫기')}
      onClose={onClose}
    >
      {/* biome-ignore lint/a11y/noNoninteractiveTabindex: the keys scroll from where the focus is */}
      <article tabIndex={0}>
        <header>
          <h3>{title.trim() || t('제목 없는 일반 문서')}</h3>
          {description.trim() && <p>{description}</p>}
        </header>
        {content ? (
          <GuideHtmlView content={content} {...GUIDE_BODY} />
        ) : (
          <EmptyState title={t('아직 추가된 블록이 없습니다.')} />
        )}
      </article>
    </Dialog>
  )
}
