import { useState } from 'react'
import type { HeaderTemplate } from '../../../../contract/api/documents.ts'
import { listHeaderTemplates, saveHeaderTemplate } from '../../../core/api/headerTemplates.ts'
import { errorText } from '../../../core/errorText.ts'
import { translate } from '../../../core/language/translate.ts'
import { failed, type Message, muted, NO_MESSAGE } from '../../../core/message.ts'
import type { DocumentForm } from '../../../model/payload.ts'
import {
  buildHeaderTemplatePayload,
  copyHeaderRowsAsEditRows,
  type HeaderEditRow,
} from '../../../model/rows.ts'
import type { HeaderTemplateLoadDialogProps } from './HeaderTemplateLoadDialog.tsx'
import type { HeaderTemplateSaveDialogProps } from './HeaderTemplateSaveDialog.tsx'

interface HeaderTemplatePage {
  readonly workspaceId: number
  /** Of the document that is being edited. */
  readonly headers: readonly HeaderEditRow[]
  readonly change: (update: (form: DocumentForm) => DocumentForm) => void
  readonly onMessage: (message: Message) => void
}

interface HeaderTemplates {
  /** What the dialogs show; null while they are closed. */
  readonly saveDialog: HeaderTemplateSaveDialogProps | null
  readonly loadDialog: HeaderTemplateLoadDialogProps | null
  readonly handleOpenHeaderTemplateSave: () => void
  readonly handleOpenHeaderTemplateLoad: () => void
}

interface SaveState {
  readonly name: string
  readonly isSaving: boolean
  readonly message: Message
}

interface LoadState {
  readonly templates: readonly HeaderTemplate[]
  readonly isLoading: boolean
  readonly message: Message
}

/** Keeps sets of headers that a team often needs, and adds them to the open document. */
export function useHeaderTemplates(page: HeaderTemplatePage): HeaderTemplates {
  const { workspaceId, headers, change, onMessage } = page
  const [saveState, setSaveState] = useState<SaveState | null>(null)
  const [loadState, setLoadState] = useState<LoadState | null>(null)

  const save = async ({ name }: SaveState) => {
    const fail = (text: string) => setSaveState({ name, isSaving: false, message: failed(text) })
    const record = buildHeaderTemplatePayload(name, headers)
    if (!record.name) return fail(translate('템플릿명을 입력해 주세요.'))
    if (record.headers.length === 0) return fail(translate('저장할 헤더가 없습니다.'))
    setSaveState({ name, isSaving: true, message: NO_MESSAGE })
    try {
      const saved = await saveHeaderTemplate(workspaceId, record)
      setSaveState(null)
      onMessage(muted(translate('"{0}" 헤더 템플릿을 저장했습니다.', { 0: saved.name })))
    } catch (failure) {
      fail(errorText(failure, translate('헤더 템플릿을 저장하지 못했습니다.')))
    }
  }

  const load = async () => {
    const loading: LoadState = { templates: [], isLoading: true, message: NO_MESSAGE }
    const finish = (result: Partial<LoadState>) =>
      // The dialog may have been closed, and opened again, since.
      setLoadState((current) =>
        current === loading ? { ...loading, isLoading: false, ...result } : current,
      )
    setLoadState(loading)
    try {
      finish({ templates: await listHeaderTemplates(workspaceId) })
    } catch (failure) {
      finish({
        message: failed(errorText(failure, translate('헤더 템플릿을 불러오지 못했습니다.'))),
      })
    }
  }

  const apply = (template: HeaderTemplate) => {
    const added = copyHeaderRowsAsEditRows(template.headers)
    change((form) => ({ ...form, headers: [...form.headers, ...added] }))
    setLoadState(null)
    onMessage(muted(translate('"{0}" 템플릿 헤더를 불러왔습니다.', { 0: template.name })))
  }

  return {
    saveDialog: saveState && {
      templateName: saveState.name,
      message: saveState.message,
      isSaving: saveState.isSaving,
      onTemplateNameChange: (name) => setSaveState({ ...saveState, name }),
      onClose: () => setSaveState(null),
      onSave: () => void save(saveState),
    },
    loadDialog: loadState && {
      ...loadState,
      onClose: () => setLoadState(null),
      onApply: apply,
    },
    handleOpenHeaderTemplateSave: () =>
      setSaveState({ name: '', isSaving: false, message: NO_MESSAGE }),
    handleOpenHeaderTemplateLoad: () => void load(),
  }
}
