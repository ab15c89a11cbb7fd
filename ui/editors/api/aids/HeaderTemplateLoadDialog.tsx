import type { HeaderTemplate } from '../../../../contract/api/documents.ts'
import { Button } from '../../../core/components/Button.tsx'
import { EmptyState } from '../../../core/components/EmptyState.tsx'
import { MarkedText } from '../../../core/components/MarkedText.tsx'
import { cardClassName } from '../../../core/components/SectionCard.tsx'
import { Skeleton } from '../../../core/components/Skeleton.tsx'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { Table } from '../../../core/components/Table.tsx'
import { Dialog } from '../../../core/dialogs/Dialog.tsx'
import { formatSeoulDateTime } from '../../../core/display/dates.ts'
import { translate } from '../../../core/language/translate.ts'
import { useAppLanguage } from '../../../core/language/useAppLanguage.ts'
import type { Message } from '../../../core/message.ts'
import './HeaderTemplateLoadDialog.css'

export interface HeaderTemplateLoadDialogProps {
  readonly templates: readonly HeaderTemplate[]
  readonly isLoading: boolean
  readonly message: Message
  readonly onClose: () => void
  readonly onApply: (template: HeaderTemplate) => void
}

export function HeaderTemplateLoadDialog({
  templates,
  isLoading,
  message,
  onClose,
  onApply,
}: HeaderTemplateLoadDialogProps) {
  useAppLanguage()
  return (
    <Dialog
      width="choices"
      eyebrow={translate('헤더 템플릿 불러오기')}
      title={translate('저장된 헤더 묶음')}
      description={translate('선택한 템플릿은 현재 헤더 목록 아래에 추가됩니다.')}
      closeLabel={translate('헤더 템플릿 불러오기 닫기')}
      onClose={onClose}
      footer={
        <Button size="md" onClick={onClose}>
          {translate('닫기')}
        </Button>
      }
    >
      <StatusLine tone={message.tone}>{message.text}</StatusLine>
      {isLoading && <Skeleton label={translate('헤더 템플릿을 불러오는 중입니다.')} />}
      {!isLoading && templates.length === 0 && message.tone !== 'error' && (
        <EmptyState title={translate('저장된 헤더 템플릿이 없습니다.')}>
          <MarkedText>
            {translate('현재 헤더를 정리한 뒤 `템플릿 저장`으로 먼저 묶음을 만들어 보세요.')}
          </MarkedText>
        </EmptyState>
      )}
      <div className="docs-template-list">
        {templates.map((template) => (
          <TemplateCard key={template.id} template={template} onApply={onApply} />
        ))}
      </div>
    </Dialog>
  )
}

function TemplateCard({
  template,
  onApply,
}: {
  readonly template: HeaderTemplate
  readonly onApply: (template: HeaderTemplate) => void
}) {
  useAppLanguage()
  const { name, headers, updatedAt } = template
  return (
    <section className={cardClassName()} aria-label={name}>
      <header className="docs-template-head">
        <div>
          <h3>{name}</h3>
          <p>
            {translate('헤더 {0}개 / 최근 저장 {1}', {
              0: headers.length,
              1: formatSeoulDateTime(updatedAt),
            })}
          </p>
        </div>
        <Button onClick={() => onApply(template)}>{translate('헤더에 추가')}</Button>
      </header>
      <Table
        label={name}
        columns={[
          { key: 'key', title: translate('키'), width: '32%' },
          { key: 'value', title: translate('값'), width: '32%' },
          { key: 'description', title: translate('설명') },
        ]}
      >
        {headers.map((header) => (
          <tr key={header.id}>
            <TextCell text={header.keyName} />
            <TextCell text={header.valueExample} />
            <TextCell text={header.description} />
          </tr>
        ))}
      </Table>
    </section>
  )
}

function TextCell({ text }: { readonly text: string }) {
  return <td className={text ? undefined : 'is-empty'}>{text || '-'}</td>
}
