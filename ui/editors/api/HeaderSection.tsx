import { Plus } from 'lucide-react'
import { memo } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { resolveAppliedHeaders } from '../../model/request/headers.ts'
import type { HeaderEditRow } from '../../model/rows.ts'
import { EditableHeaderTable } from '../fieldTable/EditableHeaderTable.tsx'
import { useHeaderRows } from '../fieldTable/useHeaderRows.ts'
import { AppliedHeaderTable } from '../reading/AppliedHeaderTable.tsx'
import { HeaderTemplateLoadDialog } from './aids/HeaderTemplateLoadDialog.tsx'
import { HeaderTemplateSaveDialog } from './aids/HeaderTemplateSaveDialog.tsx'
import { useHeaderTemplates } from './aids/useHeaderTemplates.ts'
import type { EditorTools } from './editorTools.ts'
import { Subhead } from './sectionParts.tsx'

interface HeaderSectionProps {
  readonly id: string
  readonly headers: readonly HeaderEditRow[]
  readonly categoryHeaders: readonly HeaderEditRow[]
  readonly tools: EditorTools
}

export const HeaderSection = memo(function HeaderSection({
  id,
  headers,
  categoryHeaders,
  tools: { change, workspace, onMessage },
}: HeaderSectionProps) {
  const t = useTranslator()
  const applied = resolveAppliedHeaders(categoryHeaders, headers)
  const templates = useHeaderTemplates({ workspaceId: workspace.id, headers, change, onMessage })
  const editing = useHeaderRows(
    (update) => change((form) => ({ ...form, headers: update(form.headers) })),
    'header',
  )

  return (
    <section id={id} aria-label={t('요청 헤더')}>
      <SectionTitle title={t('요청 헤더')} />
      {applied.length > 0 && (
        <div className="docs-api-part">
          <Subhead
            title={t('적용 헤더')}
            badge={<Badge>{t('총 {0}개', { 0: applied.length })}</Badge>}
          />
          <AppliedHeaderTable rows={applied} />
        </div>
      )}
      <div className="docs-api-part">
        <Subhead title={t('문서 전용 헤더')}>
          <Button kind="ghost" onClick={templates.handleOpenHeaderTemplateSave}>
            {t('템플릿 저장')}
          </Button>
          <Button kind="ghost" onClick={templates.handleOpenHeaderTemplateLoad}>
            {t('불러오기')}
          </Button>
          <Button icon={Plus} onClick={() => editing.add()}>
            {t('헤더 추가')}
          </Button>
        </Subhead>
        <EditableHeaderTable owner="document" rows={headers} editing={editing} />
      </div>
      {templates.saveDialog && (
        <DialogPortal>
          <HeaderTemplateSaveDialog {...templates.saveDialog} />
        </DialogPortal>
      )}
      {templates.loadDialog && (
        <DialogPortal>
          <HeaderTemplateLoadDialog {...templates.loadDialog} />
        </DialogPortal>
      )}
    </section>
  )
})
