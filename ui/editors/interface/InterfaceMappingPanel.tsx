import { type CSSProperties, memo, useMemo } from 'react'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { useToggledIds } from '../../core/state/useToggledIds.ts'
import { mappingDetailsDiffer } from '../../model/interface/comparison.ts'
import { createMappingRow, type InterfaceMappingRow } from '../../model/interface/content.ts'
import {
  convertsValue,
  type MappingSide,
  mappingFieldPaths,
} from '../../model/interface/mappingRows.ts'
import { DEEPEST_INDENT } from '../fieldTable/indent.ts'
import { useFolding } from '../fieldTable/useFolding.ts'
import { visibleRows } from '../fieldTable/visibleRows.ts'
import { InterfacePanel } from './InterfacePanel.tsx'
import type { RowsEditing } from './interfaceEditing.ts'
import { MappingRow } from './MappingRow.tsx'
import { shownMappings } from './shownRows.ts'
import { MAPPING_TONES, type Tone } from './tones.ts'
import './InterfaceMappingPanel.css'

interface InterfaceMappingPanelProps {
  readonly tone: Tone
  readonly sourceName: string
  readonly targetName: string
  readonly rows: readonly InterfaceMappingRow[]
  readonly comparisonRows?: readonly InterfaceMappingRow[]
  readonly editing?: RowsEditing<InterfaceMappingRow>
}

/** Against it, a row that came or went shows all that it holds. */
const BLANK = createMappingRow()

/** The fields of one message: those of the sender beside those of the receiver. */
export const InterfaceMappingPanel = memo(function InterfaceMappingPanel({
  tone,
  sourceName,
  targetName,
  rows,
  comparisonRows,
  editing,
}: InterfaceMappingPanelProps) {
  const t = useTranslator()
  const { side, badge, title, note } = MAPPING_TONES[tone]
  const shown = useMemo(
    () =>
      shownMappings(rows, comparisonRows, side).map(({ key, kind, row, counterpart }, index) => ({
        id: key,
        depth: row.depth,
        kind,
        row,
        index,
        startsDetailed: kind !== 'same' && mappingDetailsDiffer(row, counterpart ?? BLANK),
      })),
    [rows, comparisonRows, side],
  )
  const { foldedIds, toggle } = useFolding(shown)
  // Kept here: a row that is folded away is not drawn, and comes back as it was.
  const [toggledDetailIds, toggleDetails] = useToggledIds()
  const paths = pathsByRow([rows, comparisonRows ?? []])
  const deepest = Math.min(Math.max(1, ...shown.map(({ depth }) => depth)), DEEPEST_INDENT)

  return (
    <InterfacePanel
      badge={badge}
      title={t(title)}
      note={t(note)}
      count={t('{0}개 매핑', { 0: rows.length })}
      addLabel={t('매핑 행 추가')}
      editing={editing}
    >
      <table
        className="spec-mapping"
        aria-label={t(title)}
        data-editable={Boolean(editing)}
        data-has-rules={shown.some(({ row }) => convertsValue(row.rule))}
        style={{ '--deepest': deepest } as CSSProperties}
      >
        <MappingHeads {...{ tone, sourceName, targetName }} hasActions={Boolean(editing)} />
        {visibleRows(shown, foldedIds).map(({ id, depth, kind, row, index, startsDetailed }) => (
          <MappingRow
            key={id}
            {...{ id, tone, kind, row, editing }}
            sourcePath={paths.source.get(row) ?? ''}
            targetPath={paths.target.get(row) ?? ''}
            hasChildren={(shown[index + 1]?.depth ?? 0) > depth}
            isFolded={foldedIds.has(id)}
            showsDetails={toggledDetailIds.has(id) !== startsDetailed}
            onToggleFold={toggle}
            onToggleDetails={toggleDetails}
          />
        ))}
      </table>
      {shown.length === 0 && <p className="spec-mapping-empty">{t('등록된 필드가 없습니다.')}</p>}
    </InterfacePanel>
  )
})

/** Each in its own version, which counts and nests the rows without those of the other. */
function pathsByRow(versions: readonly (readonly InterfaceMappingRow[])[]) {
  const pathsOn = (side: MappingSide) =>
    new Map(
      versions.flatMap((rows) => {
        const paths = mappingFieldPaths(rows, side)
        return rows.map((row, index) => [row, paths[index]] as const)
      }),
    )
  return { source: pathsOn('source'), target: pathsOn('target') }
}

interface MappingHeadsProps
  extends Pick<InterfaceMappingPanelProps, 'tone' | 'sourceName' | 'targetName'> {
  readonly hasActions: boolean
}

function MappingHeads({ tone, sourceName, targetName, hasActions }: MappingHeadsProps) {
  const t = useTranslator()
  const { Arrow, direction, roles } = MAPPING_TONES[tone]
  const fieldHeads = ['필드명', '타입', '설명'].map((head) => (
    <th key={head} scope="col">
      {t(head)}
    </th>
  ))
  return (
    <thead>
      <tr className="spec-mapping-systems">
        <th scope="colgroup" colSpan={3}>
          <strong>{sourceName}</strong> {t(roles.source)}
        </th>
        <td>
          <Arrow role="img" aria-label={t(direction)} />
        </td>
        <th scope="colgroup" colSpan={3}>
          <strong>{targetName}</strong> {t(roles.target)}
        </th>
      </tr>
      <tr className="spec-mapping-heads">
        {fieldHeads}
        <th scope="col">{t('1:1 매핑')}</th>
        {fieldHeads}
        {hasActions && (
          <th scope="col">
            <span className="ui-visually-hidden">{t('작업')}</span>
          </th>
        )}
      </tr>
    </thead>
  )
}
