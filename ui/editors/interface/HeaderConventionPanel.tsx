import { Trash2 } from 'lucide-react'
import { memo, use } from 'react'
import { IconButton } from '../../core/components/IconButton.tsx'
import { Table } from '../../core/components/Table.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { ComparedRow } from '../../model/interface/comparison.ts'
import type { InterfaceHeaderRow } from '../../model/interface/content.ts'
import { DiffKindChip } from '../comparison/DiffKindChip.tsx'
import { InterfacePanel } from './InterfacePanel.tsx'
import type { RowsEditing } from './interfaceEditing.ts'
import { ControlsContext } from './readingControls.tsx'
import { diffClassOf, shownHeaders } from './shownRows.ts'
import './HeaderConventionPanel.css'

interface HeaderConventionPanelProps {
  readonly sourceName: string
  readonly targetName: string
  readonly headers: readonly InterfaceHeaderRow[]
  readonly comparisonHeaders?: readonly InterfaceHeaderRow[]
  readonly editing?: RowsEditing<InterfaceHeaderRow>
}

/** The headers that the receiver asks for and the sender puts into every request. */
export const HeaderConventionPanel = memo(function HeaderConventionPanel({
  sourceName,
  targetName,
  headers,
  comparisonHeaders,
  editing,
}: HeaderConventionPanelProps) {
  const t = useTranslator()
  const shown = shownHeaders(headers, comparisonHeaders)
  const title = t('요청에 포함할 헤더')
  const columns = [
    { key: 'name', title: t('헤더명'), width: '24%' },
    { key: 'value', title: t('값'), width: '28%' },
    { key: 'required', title: t('필수'), width: '76px' },
    { key: 'description', title: t('설명') },
  ]
  const actions = {
    key: 'actions',
    title: <span className="ui-visually-hidden">{t('작업')}</span>,
    width: '32px',
  }
  return (
    <InterfacePanel
      badge={t('공동 규약')}
      title={title}
      note={
        <>
          {t('작성')} <b>{t('{0} (데이터 수신 업체)', { 0: targetName })}</b> · {t('적용·전송')}{' '}
          <b>{t('{0} (데이터 송신 업체)', { 0: sourceName })}</b>
        </>
      }
      count={t('{0}개 헤더', { 0: headers.length })}
      addLabel={t('헤더 추가')}
      editing={editing}
    >
      <Table
        isFrameless
        className="spec-headers"
        label={title}
        columns={editing ? [...columns, actions] : columns}
        emptyText={shown.length === 0 && t('등록된 헤더가 없습니다.')}
      >
        {shown.map(({ key, kind, row }) => (
          <HeaderRow key={key} {...{ kind, row, editing }} />
        ))}
      </Table>
    </InterfacePanel>
  )
})

interface HeaderRowProps extends Omit<ComparedRow<InterfaceHeaderRow>, 'key'> {
  readonly editing?: RowsEditing<InterfaceHeaderRow>
}

function HeaderRow({ kind, row, editing }: HeaderRowProps) {
  const t = useTranslator()
  const { Text, Flag } = use(ControlsContext)
  const textOf = (column: 'name' | 'value' | 'description') => ({
    cell: [row.id, column] as const,
    value: row[column],
    onChange: (text: string) => editing?.edit(row.id, { [column]: text }),
  })
  return (
    <tr data-row-id={row.id} className={diffClassOf(kind)}>
      <td>
        <div className="spec-header-name">
          <Text isCode label={t('헤더명')} placeholder="Content-Type" {...textOf('name')} />
          {kind !== 'same' && <DiffKindChip kind={kind} className="spec-header-change" />}
        </div>
      </td>
      <td>
        <Text isCode label={t('값')} placeholder="application/json" {...textOf('value')} />
      </td>
      <td>
        <Flag
          isCell
          label={t('필수')}
          unsetText={t('선택')}
          value={row.required}
          onChange={(required) => editing?.edit(row.id, { required })}
        />
      </td>
      <td>
        <Text label={t('설명')} placeholder={t('헤더 설명')} {...textOf('description')} />
      </td>
      {editing && (
        <td className="spec-header-remove">
          <IconButton
            icon={Trash2}
            size="xs"
            label={t('헤더 삭제')}
            onClick={() => editing.askToRemove(row.id)}
          />
        </td>
      )}
    </tr>
  )
}
