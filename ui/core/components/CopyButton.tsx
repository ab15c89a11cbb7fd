import { Check, Copy } from 'lucide-react'
import { useEffect, useState } from 'react'
import { copyToClipboard } from '../display/clipboard.ts'
import { translate } from '../language/translate.ts'
import { useAppLanguage } from '../language/useAppLanguage.ts'
import { Button, ButtonLabel } from './Button.tsx'
import { joinClassNames } from './joinClassNames.ts'

interface CopyButtonProps {
  readonly value: string | undefined
  readonly label?: string
  readonly copiedLabel?: string
  readonly className?: string
}

const COPIED_MS = 1600

export function CopyButton({ value = '', label, copiedLabel, className }: CopyButtonProps) {
  useAppLanguage()
  const [isCopied, setCopied] = useState(false)
  useEffect(() => {
    if (!isCopied) return
    const timer = setTimeout(() => setCopied(false), COPIED_MS)
    return () => clearTimeout(timer)
  }, [isCopied])

  const copy = async () => {
    try {
      await copyToClipboard(value)
      setCopied(true)
    } catch {
      // The platform refused: the button goes on offering the copy.
    }
  }
  const offer = label ?? translate('복사')
  const done = copiedLabel ?? translate('복사됨')
  return (
    <Button
      kind="ghost"
      icon={isCopied ? Check : Copy}
      className={joinClassNames('docs-copy-button', className)}
      disabled={!value.trim()}
      onClick={() => void copy()}
    >
      <ButtonLabel other={isCopied ? offer : done}>{isCopied ? done : offer}</ButtonLabel>
    </Button>
  )
}
