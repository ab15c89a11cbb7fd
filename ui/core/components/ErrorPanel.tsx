import { RefreshCw } from 'lucide-react'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { Banner } from './Banner.tsx'
import { Button } from './Button.tsx'

interface ErrorPanelProps {
  readonly message: string
  readonly onReload?: () => void
  /** Where the screen names its button differently. */
  readonly reloadLabel?: string
}

/** In place of content that could not be loaded. */
export function ErrorPanel({ message, onReload, reloadLabel }: ErrorPanelProps) {
  useAppLanguage()
  return (
    <Banner
      tone="danger"
      action={
        onReload && (
          <Button icon={RefreshCw} onClick={onReload}>
            {reloadLabel ?? translate('다시 시도')}
          </Button>
        )
      }
    >
      {message}
    </Banner>
  )
}
