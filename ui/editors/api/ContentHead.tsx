import { useState } from 'react'
import { Button } from '../../core/components/Button.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { StatusLine } from '../../core/components/StatusLine.tsx'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { useRemoval } from '../../core/dialogs/useRemoval.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { isWrittenIn } from '../../model/isWrittenIn.ts'
import { createErrorResponseCard } from '../../model/newRows.ts'
import type { DocumentForm } from '../../model/payload.ts'
import { holdsMore } from '../../model/xml/xmlNode.ts'
import { applyXmlStarterTemplate } from '../xml/starterTemplate.ts'
import type { EditorTools } from './editorTools.ts'
import { KeyNamingDialog } from './KeyNamingDialog.tsx'
import {
  applyKeyNaming,
  collectKeyNameChanges,
  type KeyNamingStyle,
  keyNamingNote,
} from './keyNames.ts'
import { Actions } from './sectionParts.tsx'

interface ContentHeadProps {
  readonly form: DocumentForm
  readonly saved: DocumentForm
  readonly tools: EditorTools
  /** The starter template ends in the reading view. */
  readonly onBack: () => void
}

interface Conversion {
  readonly count: number
  readonly style: KeyNamingStyle
  /** What was stored at that moment. As soon as it is another form, the new keys are saved. */
  readonly saved: DocumentForm
}

/** Above the sections: what changes all of them at once. */
export function ContentHead({
  form,
  saved,
  tools: { change, workspace },
  onBack,
}: ContentHeadProps) {
  const t = useTranslator()
  const remove = useRemoval()
  const [isNaming, setNaming] = useState(false)
  const [style, setStyle] = useState<KeyNamingStyle>('camel')
  const [converted, setConverted] = useState<Conversion | null>(null)
  const keyChanges = isNaming ? collectKeyNameChanges(form, style) : []

  function convertKeys() {
    if (keyChanges.length === 0) return
    change((current) => applyKeyNaming(current, style))
    setConverted({ count: keyChanges.length, style, saved })
    setNaming(false)
  }

  function applyStarterTemplate() {
    const held = holdsWhatTemplateReplaces(form)
      ? `${t('XML 구조')}, ${t('오류 응답::many')}`
      : null
    void remove(held, () => {
      change(applyXmlStarterTemplate)
      onBack()
    })
  }

  return (
    <div className="docs-api-content-head">
      <SectionTitle
        title={t('문서 내용')}
        right={
          <Actions>
            <Button kind="ghost" onClick={() => setNaming(true)}>
              {t('키 변환')}
            </Button>
            {workspace.xmlEnabled && (
              <Button kind="ghost" onClick={applyStarterTemplate}>
                {t('XML 시작 템플릿 적용')}
              </Button>
            )}
          </Actions>
        }
      />
      <StatusLine className="docs-api-converted">
        {converted?.saved === saved && keyNamingNote(converted.count, converted.style)}
      </StatusLine>
      {isNaming && (
        <DialogPortal>
          <KeyNamingDialog
            target={style}
            previewItems={keyChanges}
            onTargetChange={setStyle}
            onApply={convertKeys}
            onClose={() => setNaming(false)}
          />
        </DialogPortal>
      )}
    </div>
  )
}

function holdsWhatTemplateReplaces(form: DocumentForm): boolean {
  const { requestXmlNodes, responseXmlNodes, errorResponses } = form
  return (
    [...requestXmlNodes, ...responseXmlNodes].some(holdsMore) ||
    errorResponses.some((card) => isWrittenIn(card, createErrorResponseCard()))
  )
}
