import type { ReactNode } from 'react'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { JsonStatTile } from '../../../model/json/JsonStatTile.tsx'
import { formatByteCount, formatNumber } from '../../../model/json/textFigures.ts'
import type { JsonFormatResult, SqlFormatResult } from '../formatting/orders.ts'
import './parts.css'

interface ToolFiguresProps {
  readonly result: JsonFormatResult | SqlFormatResult
  /** More tiles. */
  readonly children?: ReactNode
}

/** The size of the text, before and after. */
export function ToolFigures({ result, children }: ToolFiguresProps) {
  const t = useTranslator()
  const { size, formatted } = result
  return (
    <dl className="app-tools-stats">
      <JsonStatTile label={t('현재 크기')} value={bytesFigure(size.bytes)} />
      <JsonStatTile label={t('현재 줄 수')} value={linesFigure(size.lines)} />
      <JsonStatTile label={t('정렬 후')} value={bytesFigure(formatted?.bytes)} />
      {'compactBytes' in result ? (
        <JsonStatTile label={t('압축 후')} value={bytesFigure(result.compactBytes)} />
      ) : (
        <JsonStatTile label={t('정렬 줄 수')} value={linesFigure(formatted?.lines)} />
      )}
      {children}
    </dl>
  )
}

type Figure = number | null | undefined

export function countFigure(count: Figure): string {
  return typeof count === 'number' ? formatNumber(count) : '-'
}

export function linesFigure(lines: Figure): string {
  return lines ? `${formatNumber(lines)} lines` : '-'
}

function bytesFigure(bytes: Figure): string {
  return typeof bytes === 'number' ? formatByteCount(bytes) : '-'
}
