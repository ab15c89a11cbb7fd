import { Trash2 } from 'lucide-react'
import { memo, type RefObject, useMemo } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { TextAreaField, TextField } from '../../core/components/TextField.tsx'
import { useRemoval } from '../../core/dialogs/useRemoval.ts'
import { errorCodeLabel } from '../../core/display/fieldText.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import { type BodyTarget, patchErrorCard } from '../../model/formBodies.ts'
import { isWrittenIn } from '../../model/isWrittenIn.ts'
import { createErrorResponseCard } from '../../model/newRows.ts'
import { type ErrorResponseEditRow, isStatusCode } from '../../model/rows.ts'
import { withFaultSample } from '../xml/starterTemplate.ts'
import { XmlStructureEditor } from '../xml/XmlStructureEditor.tsx'
import { BodyFieldTable, JsonBodyButtons, XmlBodyButtons } from './bodyParts.tsx'
import type { EditorTools } from './editorTools.ts'
import { Actions, Note } from './sectionParts.tsx'
import { useBodyEditing } from './useBodyEditing.ts'
import './ErrorResponseCardEditor.css'

interface ErrorResponseCardEditorProps {
  readonly card: ErrorResponseEditRow
  readonly bodyFormat: 'JSON' | 'XML'
  readonly tools: EditorTools
  readonly focusAfterRemoval: RefObject<HTMLElement | null>
}

export const ErrorResponseCardEditor = memo(function ErrorResponseCardEditor({
  card,
  bodyFormat,
  tools: { change, workspace, openPaste },
  focusAfterRemoval,
}: ErrorResponseCardEditorProps) {
  const t = useTranslator()
  const { id: cardId, statusCode, title, description, fields, xmlNodes, ...others } = card
  nothingLeft(others)
  const target = useMemo((): BodyTarget => ({ type: 'errorResponse', cardId }), [cardId])
  const editing = useBodyEditing(target, fields, change)
  const isXml = bodyFormat === 'XML'
  const hasCode = isStatusCode(statusCode)

  const edit = (patch: Partial<ErrorResponseEditRow>) =>
    change((form) => patchErrorCard(form, cardId, patch))
  const remove = useRemoval()
  const removeCard = () => {
    const name = `${errorCodeLabel(statusCode)} ${title}`.trim()
    void remove(isWrittenIn(card, createErrorResponseCard()) ? name : null, () =>
      change((form) => ({
        ...form,
        errorResponses: form.errorResponses.filter(({ id }) => id !== cardId),
      })),
    )
  }

  return (
    <article
      className="docs-error-editor"
      data-card-id={cardId}
      aria-label={errorCodeLabel(statusCode)}
    >
      <div className="docs-error-editor-fields">
        <TextField
          label={t('상태 코드')}
          inputMode="numeric"
          placeholder="400"
          value={statusCode}
          isInvalid={!hasCode}
          onChange={(statusCode) => edit({ statusCode })}
        />
        <TextField
          label={t('제목')}
          placeholder={t('예: 인증 실패')}
          value={title}
          onChange={(title) => edit({ title })}
        />
        <Button
          kind="ghost"
          size="md"
          icon={Trash2}
          nextFocus={focusAfterRemoval}
          onClick={removeCard}
        >
          {t('카드 삭제')}
        </Button>
        {!hasCode && (
          // The field is too narrow for it.
          <p role="status" className="docs-error-editor-fault app-field-error">
            {t('상태 코드는 숫자로 입력해 주세요. 예: 400')}
          </p>
        )}
        <TextAreaField
          label={t('설명')}
          rows={1}
          className="docs-error-editor-description"
          controlClassName="docs-error-editor-text"
          placeholder={t('예: 유효하지 않거나 만료된 토큰으로 요청한 경우 반환됩니다.')}
          value={description}
          onChange={(description) => edit({ description })}
        />
      </div>
      <div className="docs-api-subhead">
        <div className="docs-api-subhead-title">
          <Badge tone="danger">{errorCodeLabel(statusCode)}</Badge>
          <Note>
            {isXml ? t('오류 응답 XML 예시를 작성합니다.') : t('오류 응답 본문 필드를 작성합니다.')}
          </Note>
        </div>
        <Actions>
          {isXml ? (
            <>
              <XmlBodyButtons
                hasSample={workspace.xmlEnabled}
                sampleLabel={t('기본 XML 구조')}
                nodes={xmlNodes}
                onSample={() => edit(withFaultSample(card))}
                onPaste={() => openPaste(target)}
              />
              <Badge>XML</Badge>
            </>
          ) : (
            <JsonBodyButtons onPaste={() => openPaste(target)} onAdd={editing.addField} />
          )}
        </Actions>
      </div>
      {isXml ? (
        // biome-ignore lint/a11y/useSemanticElements: a fieldset would bring a form's box and legend
        <div role="group" className="docs-error-editor-xml" aria-label={t('XML 구조')}>
          <XmlStructureEditor
            nodes={xmlNodes}
            change={editing.changeXml}
            rootName="error"
            emptyLabel={t(
              '오류 응답 XML 구조가 없습니다. 루트 요소를 만들거나 XML을 붙여넣어 시작해보세요.',
            )}
          />
          <Note>
            {t(
              '응답 포맷이 XML인 경우 오류 응답도 XML 트리로 관리되고, 저장 시 XML 예시가 자동 생성되어 공유함과 버전 이력에도 같은 구조로 노출됩니다.',
            )}
          </Note>
        </div>
      ) : (
        <div className="docs-error-editor-table">
          <BodyFieldTable editing={editing} />
        </div>
      )}
    </article>
  )
})
