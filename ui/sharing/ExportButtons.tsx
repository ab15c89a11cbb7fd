import { Download, FileJson } from 'lucide-react'
import { Button, type ButtonKind, type ButtonSize } from '../core/components/Button.tsx'
import type { MenuAction } from '../core/dialogs/MenuList.tsx'
import { translate } from '../core/language/translate.ts'
import { useTranslator } from '../core/language/useAppLanguage.ts'
import type { ExportSubject } from './exportDocuments.ts'
import type { Exports } from './useExports.ts'

const FORMATS = [
  { format: 'JSON', label: 'Quorvane JSON', icon: FileJson },
  { format: 'PDF', label: 'PDF 다운로드', icon: Download },
] as const

interface ExportButtonsProps {
  readonly exports: Exports
  readonly subject: ExportSubject
  readonly kind?: ButtonKind
  readonly size?: ButtonSize
  readonly className?: string
}

export function ExportButtons({ exports, subject, ...look }: ExportButtonsProps) {
  const t = useTranslator()
  return FORMATS.map(({ format, label, icon }) => (
    <Button
      key={format}
      {...look}
      icon={icon}
      busy={exports.isExporting}
      busyText={t('내보내는 중...')}
      onClick={() => exports.start(format, subject)}
    >
      {t(label)}
    </Button>
  ))
}

/** The same as entries of a menu. */
export function exportActions(exports: Exports, subject: ExportSubject): MenuAction[] {
  return FORMATS.map(({ format, label, icon }) => ({
    key: format,
    label: exports.isExporting ? translate('내보내는 중...') : translate(label),
    icon,
    disabled: exports.isExporting,
    onSelect: () => exports.start(format, subject),
  }))
}
