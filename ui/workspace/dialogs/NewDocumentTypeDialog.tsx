import { CodeXml, FileText, Link2, type LucideIcon } from 'lucide-react'
import { DOCUMENT_TYPES, type DocumentType } from '../../../contract/api/documents.ts'
import { ChoiceCard } from '../../core/components/ChoiceCard.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import './NewDocumentTypeDialog.css'

interface Choice {
  readonly icon: LucideIcon
  readonly title: string
  readonly description: string
}

const CHOICES: Readonly<Record<DocumentType, Choice>> = {
  API: {
    icon: CodeXml,
    title: 'API 명세',
    description: '하나의 엔드포인트와 요청·응답·오류 규격을 작성합니다.',
  },
  INTERFACE: {
    icon: Link2,
    title: '인터페이스 명세',
    description:
      '요청을 보내는 업체와 응답을 제공하는 업체가 함께 연동 규격을 정의하는 명세서입니다.',
  },
  TEXT: {
    icon: FileText,
    title: '일반 문서',
    description: '연동 가이드, 인증 절차와 운영 정책을 자유롭게 작성합니다.',
  },
}

interface NewDocumentTypeDialogProps {
  readonly onSelect: (type: DocumentType) => void
  readonly onClose: () => void
}

export function NewDocumentTypeDialog({ onSelect, onClose }: NewDocumentTypeDialogProps) {
  const t = useTranslator()
  return (
    <Dialog
      eyebrow={t('새 문서')}
      title={t('어떤 문서를 작성할까요?')}
      description={t('문서 유형에 맞는 전용 편집기를 엽니다.')}
      width="choices"
      hasBlurredBackdrop
      onClose={onClose}
    >
      <div className="docs-type-choices">
        {DOCUMENT_TYPES.map((type) => (
          <ChoiceCard
            key={type}
            className="docs-type-choice"
            icon={CHOICES[type].icon}
            title={t(CHOICES[type].title)}
            description={t(CHOICES[type].description)}
            onSelect={() => onSelect(type)}
          />
        ))}
      </div>
    </Dialog>
  )
}
