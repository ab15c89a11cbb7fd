import { useRef } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { MoreMenu } from '../../editors/strip/MoreMenu.tsx'
import type { Page } from '../page/page.ts'
import { isOpened, type Operation } from '../page/pageState.ts'
import type { HeaderItem } from './headerActions.ts'

interface HeaderActionsProps {
  readonly page: Page
  readonly items: readonly HeaderItem[]
  readonly busy: Operation | null
}

const BUSY_LABELS: Readonly<Record<Operation, string>> = {
  start: '여는 중...',
  save: '저장 중...',
  'request-review': '검토 요청 중...',
  withdraw: '취소 중...',
  delete: '삭제 중...',
  hide: '숨김 중...',
}

export function HeaderActions({ page, items, busy }: HeaderActionsProps) {
  const t = useTranslator()
  const mainStep = useRef<HTMLButtonElement>(null)
  return items.map((item) => {
    if (!('run' in item)) {
      return (
        <Badge key={item.label} tone={item.look === 'waiting' ? 'warning' : 'neutral'}>
          {t(item.label)}
        </Badge>
      )
    }
    const { key, look, label, icon, run, operation, isHarmless, obstacle } = item
    const busyLabel = operation && t(BUSY_LABELS[operation])
    const isRunning = busy === operation
    // A request for review keeps its button, so that the dialog can give the focus back.
    const mustWait = busy !== null && busy !== 'request-review' && !isHarmless
    // Keys still reach a view that lingers, and would have an effect on the next thing.
    const press = () => void (isOpened(page.read().open) && run(page))
    return look === 'danger' ? (
      <MoreMenu
        key={key}
        actions={[
          {
            label: (isRunning && busyLabel) || t(label),
            isDestructive: true,
            disabled: mustWait,
            onSelect: press,
          },
        ]}
      />
    ) : (
      <Button
        key={key}
        ref={look === 'primary' ? mainStep : undefined}
        nextFocus={look === 'primary' ? undefined : mainStep}
        kind={look}
        icon={icon}
        busy={isRunning}
        busyText={busyLabel}
        disabled={mustWait || Boolean(obstacle)}
        title={obstacle ? t(obstacle) : undefined}
        onClick={press}
      >
        {t(label)}
      </Button>
    )
  })
}
