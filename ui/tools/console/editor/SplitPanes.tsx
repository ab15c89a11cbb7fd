import { type ReactNode, useRef, useState } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { clampSize } from '../../../core/layout/navPaneLayout.ts'
import { ResizeHandle } from '../../../core/layout/ResizeHandle.tsx'
import { readStoredText, writeStoredText } from '../../../core/storage.ts'
import './SplitPanes.css'

interface SplitPanesProps {
  readonly workspaceId: Id
  readonly editor: ReactNode
  readonly answer: ReactNode
}

const EDITOR_PANE_DEFAULT_PERCENT = 32
const EDITOR_PANE_PERCENTS = { min: 18, max: 72 }

/** The request above its answer, parted where the user wants it. */
export function SplitPanes({ workspaceId, editor, answer }: SplitPanesProps) {
  const t = useTranslator()
  const area = useRef<HTMLDivElement>(null)
  const storageKey = `lumidrift-endpoint-tests-layout-v2:${workspaceId}`
  const [kept, setKept] = useState(() => readStoredPaneSize(storageKey))
  const [dragged, setDragged] = useState<number | null>(null)
  const percent = dragged ?? kept
  const keep = (next: number) => {
    setKept(next)
    writeStoredText(storageKey, String(next))
  }
  const percentAt = (y: number) => {
    const box = area.current?.getBoundingClientRect()
    return box?.height ? ((y - box.top) / box.height) * 100 : percent
  }
  return (
    <div ref={area} className="app-test-split">
      <section style={{ flex: `0 0 ${percent}%` }}>{editor}</section>
      <ResizeHandle
        resizes="height"
        label={t('요청과 응답 영역 크기 조절')}
        title={t('드래그해서 요청/응답 영역 크기 조절, 더블클릭으로 초기화')}
        value={percent}
        bounds={EDITOR_PANE_PERCENTS}
        step={2}
        resetKey="Home"
        valueAt={percentAt}
        onDrag={setDragged}
        onChange={keep}
        onReset={() => keep(EDITOR_PANE_DEFAULT_PERCENT)}
      />
      <section>{answer}</section>
    </div>
  )
}

function readStoredPaneSize(key: string): number {
  const percent = Number(readStoredText(key)?.trim() || Number.NaN)
  return Number.isFinite(percent)
    ? clampSize(percent, EDITOR_PANE_PERCENTS)
    : EDITOR_PANE_DEFAULT_PERCENT
}
