import { useId, useState } from 'react'
import { DialogPortal } from '../../core/dialogs/DialogPortal.tsx'
import { isBodylessMethod } from '../../core/display/httpMethod.ts'
import { nothingLeft } from '../../core/nothingLeft.ts'
import type { BodyTarget } from '../../model/formBodies.ts'
import type { DocumentForm } from '../../model/payload.ts'
import type { DocumentEditorProps } from '../editing.ts'
import { DocumentPane } from '../pane/DocumentPane.tsx'
import { DocumentEditorHeader } from '../strip/DocumentEditorHeader.tsx'
import { ContentHead } from './ContentHead.tsx'
import { EditorRail, type SectionName } from './EditorRail.tsx'
import { useEditorTools } from './editorTools.ts'
import { HeaderSection } from './HeaderSection.tsx'
import { OverviewSection } from './OverviewSection.tsx'
import { ParameterSection } from './ParameterSection.tsx'
import { RequestBodySection } from './RequestBodySection.tsx'
import { ResponseSection } from './ResponseSection.tsx'
import { SamplePasteDialog } from './SamplePasteDialog.tsx'
import './ApiDocumentEditor.css'

/** Without what the strip edits, and what only the other types have. */
type Described = Omit<DocumentForm, 'title' | 'documentType' | 'content'>

/** The form of one endpoint. Each section gets only its part, so that a key draws no other one. */
export function ApiDocumentEditor(props: DocumentEditorProps) {
  const { form, saved, change, category, strip, versionMemo } = props
  const {
    endpointTemplate,
    description,
    pathParams,
    queryParams,
    headers,
    method,
    requestBodyFormat,
    requestBodyFields,
    requestXmlNodes,
    responseBodyFormat,
    responseFields,
    responseXmlNodes,
    errorResponses,
    ...others
  }: Described = form
  nothingLeft(others)
  const [pasteTarget, setPasteTarget] = useState<BodyTarget | null>(null)
  const tools = useEditorTools(props, setPasteTarget)
  // Hidden pages hold editors too.
  const editorId = useId()
  const idOf = (section: SectionName) => `${editorId}api-editor-${section}`

  return (
    <DocumentPane
      strip={<DocumentEditorHeader form={form} change={change} strip={strip} />}
      rail={
        <EditorRail form={form} category={category} idOf={idOf} onTest={strip.onOpenEndpointTest} />
      }
    >
      <OverviewSection
        id={idOf('overview')}
        path={{ endpointTemplate, pathParams }}
        description={description}
        change={change}
        baseUrl={category.baseUrl}
        versionMemo={versionMemo}
      />
      <ContentHead form={form} saved={saved} tools={tools} onBack={strip.onBack} />
      <ParameterSection
        id={idOf('parameters')}
        pathParams={pathParams}
        queryParams={queryParams}
        change={change}
      />
      <HeaderSection
        id={idOf('headers')}
        headers={headers}
        categoryHeaders={category.headers}
        tools={tools}
      />
      <RequestBodySection
        id={idOf('body')}
        format={requestBodyFormat}
        fields={requestBodyFields}
        xmlNodes={requestXmlNodes}
        isBodyless={isBodylessMethod(method)}
        tools={tools}
      />
      <ResponseSection
        id={idOf('response')}
        format={responseBodyFormat}
        fields={responseFields}
        xmlNodes={responseXmlNodes}
        cards={errorResponses}
        tools={tools}
      />
      {pasteTarget && (
        <DialogPortal>
          <SamplePasteDialog
            form={form}
            change={change}
            target={pasteTarget}
            onMessage={tools.onMessage}
            onClose={() => setPasteTarget(null)}
          />
        </DialogPortal>
      )}
    </DocumentPane>
  )
}
