import { ChevronRight, CornerDownRight, Plus, Trash2 } from 'lucide-react'
import { memo, type ReactNode, use } from 'react'
import { AnimatedCollapse } from '../../core/components/AnimatedCollapse.tsx'
import { IconButton } from '../../core/components/IconButton.tsx'
import { joinClassNames } from '../../core/components/joinClassNames.ts'
import { keepDrawn } from '../../core/display/keepDrawn.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { ComparedRow } from '../../model/interface/comparison.ts'
import type { InterfaceField, InterfaceMappingRow } from '../../model/interface/content.ts'
import {
  convertsValue,
  isContainerInterfaceField,
  type MappingSide,
} from '../../model/interface/mappingRows.ts'
import { DiffKindChip } from '../comparison/DiffKindChip.tsx'
import { indentStyle } from '../fieldTable/indent.ts'
import type { RowsEditing } from './interfaceEditing.ts'
import { FieldDetails, RuleField, type SideProps } from './MappingDetails.tsx'
import { ControlsContext } from './readingControls.tsx'
import { diffClassOf } from './shownRows.ts'
import { MAPPING_TONES, type Tone } from './tones.ts'
import '../../core/components/IconButton.css'

interface MappingRowProps extends Omit<ComparedRow<InterfaceMappingRow>, 'key'> {
  /** Among the rows shown, where a changed row stands twice. */
  readonly id: string
  readonly tone: Tone
  readonly sourcePath: string
  readonly targetPath: string
  readonly hasChildren: boolean
  readonly isFolded: boolean
  readonly showsDetails: boolean
  readonly onToggleFold: (id: string) => void
  readonly onToggleDetails: (id: string) => void
  readonly editing?: RowsEditing<InterfaceMappingRow>
}

/** Two fields and the link between them; their details open in a second line. */
export const MappingRow = memo(function MappingRow({
  id,
  tone,
  kind,
  row,
  sourcePath,
  targetPath,
  hasChildren,
  isFolded,
  showsDetails,
  onToggleFold,
  onToggleDetails,
  editing,
}: MappingRowProps) {
  const t = useTranslator()
  const { Arrow, sideLabels } = MAPPING_TONES[tone]
  const sideOf = (side: MappingSide): SideProps => ({
    field: row[side],
    sideLabel: t(sideLabels[side]),
    onChange: (changes: Partial<InterfaceField>) =>
      editing?.edit(row.id, { [side]: { ...row[side], ...changes } }),
  })
  const [source, target] = [sideOf('source'), sideOf('target')]
  const mark = hasChildren ? (
    <button
      type="button"
      className="app-icon-button"
      aria-label={t(isFolded ? '펼치기' : '접기')}
      aria-expanded={!isFolded}
      onClick={() => onToggleFold(id)}
    >
      <ChevronRight className="ui-disclosure-icon" data-open={!isFolded} />
    </button>
  ) : (
    row.depth > 0 && <CornerDownRight />
  )
  const hasRule = convertsValue(row.rule)

  return (
    <tbody
      data-row-id={row.id}
      className={diffClassOf(kind)}
      style={indentStyle(row.depth)}
      onFocus={({ currentTarget }) => keepDrawn(currentTarget)}
    >
      <tr className="spec-mapping-row">
        <InterfaceFieldSide {...source} side="source" rowId={row.id} path={sourcePath} mark={mark}>
          {kind !== 'same' && <DiffKindChip kind={kind} className="spec-mapping-change" />}
        </InterfaceFieldSide>
        <td className={joinClassNames('spec-mapping-link', hasRule && 'has-rule')}>
          <Arrow />
          <div className="spec-mapping-rule">
            {hasRule && !showsDetails && <span title={row.rule}>{row.rule}</span>}
            <button type="button" aria-expanded={showsDetails} onClick={() => onToggleDetails(id)}>
              {t('상세')}
            </button>
          </div>
        </td>
        <InterfaceFieldSide
          {...target}
          side="target"
          rowId={row.id}
          path={targetPath}
          mark={mark}
        />
        {editing && <RowActions row={row} editing={editing} />}
      </tr>
      <tr className="spec-mapping-second-line">
        <td colSpan={7}>
          <AnimatedCollapse open={showsDetails}>
            <div className="spec-mapping-details">
              <FieldDetails {...source} />
              <RuleField rule={row.rule} onChange={(rule) => editing?.edit(row.id, { rule })} />
              <FieldDetails {...target} />
            </div>
          </AnimatedCollapse>
        </td>
      </tr>
    </tbody>
  )
})

interface InterfaceFieldSideProps extends SideProps {
  readonly rowId: string
  readonly side: MappingSide
  readonly path: string
  /** Before the name; the children stand after it. */
  readonly mark: ReactNode
  readonly children?: ReactNode
}

function InterfaceFieldSide({
  rowId,
  side,
  sideLabel,
  field,
  path,
  mark,
  onChange,
  children,
}: InterfaceFieldSideProps) {
  const t = useTranslator()
  const { Text, Type } = use(ControlsContext)
  return (
    <>
      <td className="spec-mapping-name" data-side={side}>
        {mark}
        <Text
          isCode
          isName
          cell={[rowId, side]}
          label={`${sideLabel} ${t('필드명')}`}
          placeholder="fieldName"
          title={path}
          value={field.name}
          onChange={(name) => onChange({ name })}
        />
        {children}
      </td>
      <td className="spec-mapping-type" data-side={side}>
        <Type
          label={`${sideLabel} ${t('타입')}`}
          value={field.type}
          isRequired={field.required}
          onChange={(type) => onChange({ type })}
        />
      </td>
      <td className="spec-mapping-description" data-side={side}>
        <Text
          isMultiline
          label={`${sideLabel} ${t('설명')}`}
          placeholder={t('필드 설명')}
          value={field.description}
          onChange={(description) => onChange({ description })}
        />
      </td>
    </>
  )
}

function RowActions({ row, editing }: Required<Pick<MappingRowProps, 'row' | 'editing'>>) {
  const t = useTranslator()
  return (
    <td className="spec-mapping-actions">
      {[row.source, row.target].some(isContainerInterfaceField) && (
        <IconButton
          icon={Plus}
          size="xs"
          label={t('하위 필드 추가')}
          onClick={() => editing.addChild(row.id)}
        />
      )}
      <IconButton
        icon={Trash2}
        size="xs"
        label={t('매핑 행 삭제')}
        onClick={() => editing.askToRemove(row.id)}
      />
    </td>
  )
}
