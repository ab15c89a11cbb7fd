import { Button } from '../../core/components/Button.tsx'
import { Dialog } from '../../core/dialogs/Dialog.tsx'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { withinSentence } from '../../core/language/withinSentence.ts'
import type {
  InterfaceHeaderRow,
  InterfaceMappingRow,
  InterfaceSpecContent,
} from '../../model/interface/content.ts'
import { mappingRowNumbers } from '../../model/interface/mappingRows.ts'
import { subtreeRange } from '../../model/interface/rowLists.ts'
import { MAPPING_TONES, type Tone } from './tones.ts'
import type { PendingInterfaceDeletion } from './useInterfaceRows.ts'

interface InterfaceDeletionDialogProps {
  readonly content: InterfaceSpecContent
  readonly deletion: PendingInterfaceDeletion
  readonly onDelete: () => void
  readonly onClose: () => void
}

export function InterfaceDeletionDialog({
  content,
  deletion: { list, id },
  onDelete,
  onClose,
}: InterfaceDeletionDialogProps) {
  const t = useTranslator()
  const { action, title, description } =
    list === 'requestHeaders'
      ? headerWording(content[list], id)
      : mappingWording(content[list], id, list === 'requestMappings' ? 'request' : 'response')
  return (
    <Dialog
      role="alertdialog"
      width="decision"
      eyebrow={action}
      {...{ title, description, onClose }}
      footer={
        <>
          <Button size="md" onClick={onClose}>
            {t('취소')}
          </Button>
          <Button size="md" kind="danger" onClick={onDelete}>
            {action}
          </Button>
        </>
      }
    />
  )
}

function headerWording(headers: readonly InterfaceHeaderRow[], id: string) {
  const index = headers.findIndex((header) => header.id === id)
  return {
    action: translate('헤더 삭제'),
    title: translate('이 헤더를 삭제할까요?'),
    description: translate('{0} 헤더{1}을 삭제합니다.', {
      0: withinSentence(translate(MAPPING_TONES.request.word)),
      1: quoted(headers[index]?.name) || ` ${translate('{0}번', { 0: index + 1 })}`,
    }),
  }
}

function mappingWording(rows: readonly InterfaceMappingRow[], id: string, tone: Tone) {
  const { side, word } = MAPPING_TONES[tone]
  const { start, end } = subtreeRange(rows, id)
  const below = end - start - 1
  return {
    action: translate('매핑 행 삭제'),
    title: translate('이 매핑 행을 삭제할까요?'),
    description: translate('{0}번 {1} 필드{2}의 양쪽 항목과 변환 규칙을 삭제합니다.{3}', {
      0: mappingRowNumbers(rows)[start] ?? start + 1,
      1: withinSentence(translate(word)),
      2: quoted(rows[start]?.[side].name),
      3: below > 0 ? ` ${translate('하위 매핑 {0}개도 함께 삭제됩니다.', { 0: below })}` : '',
    }),
  }
}

function quoted(name = ''): string {
  return name.trim() && ` “${name.trim()}”`
}
