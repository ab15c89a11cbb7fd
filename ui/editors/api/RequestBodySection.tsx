import { memo } from 'react'
import type { BodyFormat } from '../../../contract/api/rows.ts'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { BodyTarget, FormBody } from '../../model/formBodies.ts'
import { buildSoapRequestSample } from '../xml/soapSamples.ts'
import { XmlStructureEditor } from '../xml/XmlStructureEditor.tsx'
import { BodyFieldTable, FormatChoice, JsonBodyButtons, XmlBodyButtons } from './bodyParts.tsx'
import type { EditorTools } from './editorTools.ts'
import { Actions, NothingHere, Subhead } from './sectionParts.tsx'
import { useBodyEditing } from './useBodyEditing.ts'

const REQUEST: BodyTarget = { type: 'request' }

interface RequestBodySectionProps extends FormBody {
  readonly id: string
  readonly format: BodyFormat
  /** The method is one that usually has no body. */
  readonly isBodyless: boolean
  readonly tools: EditorTools
}

export const RequestBodySection = memo(function RequestBodySection({
  id,
  format,
  fields,
  xmlNodes,
  isBodyless,
  tools: { change, workspace, openPaste },
}: RequestBodySectionProps) {
  const t = useTranslator()
  const editing = useBodyEditing(REQUEST, fields, change)

  function applySample() {
    const sample = buildSoapRequestSample()
    editing.changeXml(() => sample)
  }

  return (
    <section id={id} aria-label={t('요청 본문')}>
      <SectionTitle
        title={t('요청 본문')}
        right={
          <Actions>
            {format === 'XML' && (
              <XmlBodyButtons
                hasSample={workspace.xmlEnabled}
                sampleLabel={t('기본 XML 구조 적용')}
                nodes={xmlNodes}
                onSample={applySample}
                onPaste={() => openPaste(REQUEST)}
              />
            )}
            <FormatChoice
              format={format}
              knowsXml={workspace.xmlEnabled || xmlNodes.length > 0}
              onChange={(requestBodyFormat) => change((form) => ({ ...form, requestBodyFormat }))}
            />
          </Actions>
        }
      />
      {format === 'NONE' && <NoRequestBody isBodyless={isBodyless} />}
      {format === 'JSON' && (
        <>
          <Subhead
            title={t('요청 본문 필드')}
            note={t('설명, 필수 여부, enum 같은 문서 메타데이터를 함께 정리할 때 사용합니다.')}
          >
            <JsonBodyButtons onPaste={() => openPaste(REQUEST)} onAdd={editing.addField} />
          </Subhead>
          <BodyFieldTable editing={editing} />
        </>
      )}
      {format === 'XML' && (
        <XmlStructureEditor
          nodes={xmlNodes}
          change={editing.changeXml}
          rootName="request"
          emptyLabel={t(
            '요청 XML 구조가 없습니다. 루트 요소를 만들거나 XML을 붙여넣어 시작해보세요.',
          )}
        />
      )}
    </section>
  )
})

function NoRequestBody({ isBodyless }: { readonly isBodyless: boolean }) {
  const t = useTranslator()
  return isBodyless ? (
    <NothingHere
      title={t('GET 요청은 Query Params, Path Params, Headers 중심으로 작성합니다.')}
      hint={t('필요한 경우에만 오른쪽 포맷 토글에서 JSON/XML 본문을 켜고 예시를 남겨 주세요.')}
    />
  ) : (
    <NothingHere
      title={t('요청 본문이 없는 엔드포인트입니다.')}
      hint={t('필요하면 오른쪽 포맷 토글에서 `JSON` 또는 `XML`로 바꿔 작성할 수 있습니다.')}
    />
  )
}
