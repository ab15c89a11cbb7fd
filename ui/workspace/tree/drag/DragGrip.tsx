import { GripVertical } from 'lucide-react'
import { createContext, use } from 'react'
import { IconButton } from '../../../core/components/IconButton.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'

/** It reaches the few grips that exist, without thousands of rows being drawn again. */
export const MoveRunsContext = createContext(false)

/** Says that the row can be dragged. That takes a pointer, so the Tab key passes it over. */
export function DragGrip({ title }: { readonly title: string }) {
  const t = useTranslator()
  return (
    <IconButton
      icon={GripVertical}
      size="xs"
      className="docs-drag-grip"
      label={t('{0} 위치 이동', { 0: title })}
      title={t('잡아서 이동')}
      tabIndex={-1}
      disabled={use(MoveRunsContext)}
    />
  )
}
