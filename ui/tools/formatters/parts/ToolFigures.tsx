import type { ReactNode } from 'react'
import { Figure, Figures } from '../../../core/components/Figures.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { formatByteCount, formatNumber } from '../../../model/json/textFigures.ts'
import type { JsonFormatResult, SqlFormatResult } from '../formatting/orders.ts'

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
    <Figures size="sm">
      <Figure label={t('현재 크기')} value={bytesFigure(size.bytes)} />
      <Figure label={t('현재 줄 수')} value={linesFigure(size.lines)} />
      <Figure label={t('정렬 후')} value={bytesFigure(formatted?.bytes)} />
      {'compactBytes' in result ? (
        <Figure label={t('압축 후')} value={bytesFigure(result.compactBytes)} />
      ) : (
        <Figure label={t('정렬 줄 수')} value={linesFigure(formatted?.lines)} />
      )}
      {children}
    </Figures>
  )
}

type Amount = number | null | undefined

export function countFigure(count: Amount): string {
  return typeof count === 'number' ? formatNumber(count) : '-'
}

export function linesFigure(lines: Amount): string {
  return lines ? `${formatNumber(lines)} lines` : '-'
}

function bytesFigure(bytes: Amount): string {
  return typeof bytes === 'number' ? formatByteCount(bytes) : '-'
}
