import { FlaskConical, History, type LucideIcon } from 'lucide-react'
import { useRef } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { MoreMenu } from '../../editors/strip/MoreMenu.tsx'
import type { Page } from '../page/page.ts'
import { isOpened, type Operation } from '../page/pageState.ts'
import { BUSY_LABELS, COMMANDS } from './commands.ts'
import type { Command, HeaderItem } from './headerActions.ts'

interface HeaderActionsProps {
  readonly page: Page
  readonly items: readonly HeaderItem[]
  readonly busy: Operation | null
}

const ICONS: Partial<Record<Command, LucideIcon>> = { test: FlaskConical, versions: History }

export function HeaderActions({ page, items, busy }: HeaderActionsProps) {
  const t = useTranslator()
  const mainStep = useRef<HTMLButtonElement>(null)
  return items.map((item) => {
    if (!('command' in item)) {
      return (
        <Badge key={item.label} tone={item.look === 'waiting' ? 'warning' : 'neutral'}>
          {t(item.label)}
        </Badge>
      )
    }
    const { look, label, command, obstacle } = item
    const { run, operation, isHarmless } = COMMANDS[command]
    const busyLabel = operation && t(BUSY_LABELS[operation])
    const isRunning = busy === operation
    // A request for review keeps its button, so that the dialog can give the focus back.
    const mustWait = busy !== null && busy !== 'request-review' && !isHarmless
    // Keys still reach a view that lingers, and would have an effect on the next thing.
    const press = () => void (isOpened(page.read().open) && run(page))
    return look === 'danger' ? (
      <MoreMenu
        key={command}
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
        key={command}
        ref={look === 'primary' ? mainStep : undefined}
        nextFocus={look === 'primary' ? undefined : mainStep}
        kind={look}
        icon={ICONS[command]}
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
