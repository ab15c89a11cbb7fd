import { memo } from 'react'
import type { BodyFormat } from '../../../contract/api/rows.ts'
import { Badge } from '../../core/components/Badge.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { translate } from '../../core/language/translate.ts'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { BodyTarget, FormBody } from '../../model/formBodies.ts'
import type { ErrorResponseEditRow } from '../../model/rows.ts'
import { buildSoapResponseSample } from '../xml/soapSamples.ts'
import { XmlStructureEditor } from '../xml/XmlStructureEditor.tsx'
import { BodyFieldTable, FormatChoice, JsonBodyButtons, XmlBodyButtons } from './bodyParts.tsx'
import { ErrorResponseCards } from './ErrorResponseCards.tsx'
import type { EditorTools } from './editorTools.ts'
import { NothingHere, Subhead } from './sectionParts.tsx'
import { useBodyEditing } from './useBodyEditing.ts'

const RESPONSE: BodyTarget = { type: 'response' }

interface SuccessResponseProps extends FormBody {
  readonly format: BodyFormat
  readonly tools: EditorTools
}

interface ResponseSectionProps extends SuccessResponseProps {
  readonly id: string
  readonly cards: readonly ErrorResponseEditRow[]
}

export const ResponseSection = memo(function ResponseSection({
  id,
  cards,
  ...success
}: ResponseSectionProps) {
  const t = useTranslator()
  const { format, xmlNodes, tools } = success
  return (
    <section id={id} aria-label={t('응답')}>
      <SectionTitle
        title={t('응답')}
        right={
          <FormatChoice
            format={format}
            knowsXml={tools.workspace.xmlEnabled || xmlNodes.length > 0}
            onChange={(responseBodyFormat) =>
              tools.change((form) => ({ ...form, responseBodyFormat }))
            }
          />
        }
      />
      <SuccessResponse {...success} />
      <ErrorResponseCards cards={cards} format={format} tools={tools} />
    </section>
  )
})

const SuccessResponse = memo(function SuccessResponse({
  format,
  fields,
  xmlNodes,
  tools: { change, workspace, openPaste },
}: SuccessResponseProps) {
  const t = useTranslator()
  const editing = useBodyEditing(RESPONSE, fields, change)

  function applySample() {
    const sample = buildSoapResponseSample()
    editing.changeXml(() => sample)
  }

  return (
    <div className="docs-api-part">
      <Subhead
        title={t('성공 응답 본문')}
        badge={<Badge tone="success">{t('200 성공')}</Badge>}
        note={successNote(format)}
      >
        {format === 'JSON' && (
          <JsonBodyButtons onPaste={() => openPaste(RESPONSE)} onAdd={editing.addField} />
        )}
        {format === 'XML' && (
          <XmlBodyButtons
            hasSample={workspace.xmlEnabled}
            sampleLabel={t('기본 XML 구조 적용')}
            nodes={xmlNodes}
            onSample={applySample}
            onPaste={() => openPaste(RESPONSE)}
          />
        )}
      </Subhead>
      {format === 'NONE' && (
        <NothingHere
          title={t('성공 응답 본문이 없는 엔드포인트입니다.')}
          hint={t('필요하면 `JSON` 또는 `XML`로 바꿔 예시를 추가할 수 있습니다.')}
        />
      )}
      {format === 'JSON' && <BodyFieldTable editing={editing} />}
      {format === 'XML' && (
        <XmlStructureEditor
          nodes={xmlNodes}
          change={editing.changeXml}
          rootName="response"
          emptyLabel={t(
            '응답 XML 구조가 없습니다. 루트 요소를 만들거나 XML을 붙여넣어 시작해보세요.',
          )}
        />
      )}
    </div>
  )
})

function successNote(format: BodyFormat): string {
  switch (format) {
    case 'JSON':
      return translate('성공 응답은 기본적으로 `200` 본문으로 관리됩니다.')
    case 'XML':
      return translate('성공 응답과 오류 응답을 XML 예시로 저장합니다.')
    case 'NONE':
      return translate(
        '응답 본문이 없으면 `없음`으로 두고, 본문이 있으면 JSON 또는 XML을 선택하세요.',
      )
  }
}
