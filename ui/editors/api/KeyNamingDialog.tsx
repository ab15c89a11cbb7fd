import { Badge } from '../../core/components/Badge.tsx'
import { ChoiceCard } from '../../core/components/ChoiceCard.tsx'
import { Table } from '../../core/components/Table.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { FormActions } from '../../core/dialogs/FormActions.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import {
  KEY_NAMING_STYLES,
  type KeyNameChange,
  type KeyNamingStyle,
  keyNamingStyleLabel,
} from './keyNames.ts'
import './KeyNamingDialog.css'

const MOST_PREVIEWED = 200

interface KeyNamingDialogProps {
  readonly target: KeyNamingStyle
  readonly previewItems: readonly KeyNameChange[]
  readonly onTargetChange: (style: KeyNamingStyle) => void
  readonly onApply: () => void
  readonly onClose: () => void
}

export function KeyNamingDialog({
  target,
  previewItems,
  onTargetChange,
  onApply,
  onClose,
}: KeyNamingDialogProps) {
  useAppLanguage()
  return (
    <Dialog
      eyebrow={translate('키 네이밍 변환')}
      title={translate('현재 열린 문서 키 이름 변환')}
      description={translate('값, 설명, 예시, enum은 유지됩니다.')}
      closeLabel={translate('키 변환 닫기')}
      width="choices"
      needsAnswer
      onClose={onClose}
      onSubmit={onApply}
      footer={
        <FormActions isEmpty={previewItems.length === 0} onCancel={onClose}>
          {translate('{0} 적용', { 0: keyNamingStyleLabel(target) })}
        </FormActions>
      }
    >
      <div className="docs-key-styles">
        {KEY_NAMING_STYLES.map(({ value, label, example }) => (
          <ChoiceCard
            key={value}
            size="sm"
            title={label}
            description={example}
            isChosen={value === target}
            onSelect={() => onTargetChange(value)}
          />
        ))}
      </div>
      <Preview changes={previewItems} style={target} />
    </Dialog>
  )
}

function Preview({
  changes,
  style,
}: {
  readonly changes: readonly KeyNameChange[]
  readonly style: KeyNamingStyle
}) {
  useAppLanguage()
  const notShown = changes.length - MOST_PREVIEWED
  return (
    <section className="docs-key-preview">
      <h3>
        {translate('변경 미리보기')}
        <Badge role="status">{translate('{0}개', { 0: changes.length })}</Badge>
      </h3>
      <Table
        label={translate('변경 미리보기')}
        frameClassName="docs-key-changes"
        columns={[
          { key: 'section', title: translate('영역'), width: '26%' },
          { key: 'before', title: translate('현재'), width: '37%' },
          { key: 'after', title: translate('변경 후') },
        ]}
        emptyText={
          changes.length === 0 &&
          translate('{0}로 바뀔 키 이름이 없습니다.', { 0: keyNamingStyleLabel(style) })
        }
      >
        {changes.slice(0, MOST_PREVIEWED).map(({ id, section, before, after }) => (
          <tr key={id}>
            <td>{section}</td>
            <td>
              <code className="docs-key-before">{before}</code>
            </td>
            <td>
              <code>{after}</code>
            </td>
          </tr>
        ))}
      </Table>
      {notShown > 0 && <p>{translate('외 {0}개 변경이 적용됩니다.', { 0: notShown })}</p>}
    </section>
  )
}
