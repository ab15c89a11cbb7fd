import { RefreshCw } from 'lucide-react'
import { focusRegion } from '../keyboard/focusRegion.ts'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { Button } from './Button.tsx'

interface RetryButtonProps {
  readonly label?: string
  readonly onRetry: () => void
}

/** The button of an alert. It goes away with the alert, so it leaves the focus where that stood. */
export function RetryButton({ label, onRetry }: RetryButtonProps) {
  useAppLanguage()
  return (
    <Button
      icon={RefreshCw}
      onClick={({ currentTarget }) => {
        focusRegion(currentTarget.closest('[role="alert"]')?.parentElement)
        onRetry()
      }}
    >
      {label ?? translate('다시 시도')}
    </Button>
  )
}
