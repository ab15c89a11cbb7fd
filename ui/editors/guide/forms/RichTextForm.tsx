import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { RichTextEditor } from '../../richText/RichTextEditor.tsx'
import { BLOCK_KINDS } from '../blockKinds.ts'
import type { BlockFormProps } from './fields.ts'

export function RichTextForm({ block, pressed, onChange }: BlockFormProps<'richText' | 'table'>) {
  const t = useTranslator()
  const isTable = block.type === 'table'
  return (
    <RichTextEditor
      bare
      autoFocus
      label={t(BLOCK_KINDS[block.type].title)}
      placeholder={t(isTable ? '표 셀을 선택한 뒤 행과 열을 조정하세요.' : '본문을 작성하세요.')}
      // Text from before there were blocks may hold a table, which the first key would flatten.
      allowTables={isTable || block.html.includes('<table>')}
      initialValue={block.html}
      pressed={pressed}
      onChange={(html) => onChange({ ...block, html })}
    />
  )
}
