import { useEffect, useId, useRef } from 'react'
import { TabPanel, Tabs } from '../../../core/components/Tabs.tsx'
import { bodyFormatLabel } from '../../../core/display/documentLabels.ts'
import { isBodylessMethod } from '../../../core/display/httpMethod.ts'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import type { JsonValidation } from '../../../model/json/jsonValidation.ts'
import { type EndpointRequestRecord, type RequestEdit, rowsInUse } from '../requests/records.ts'
import type { RunFailure } from '../run/run.ts'
import { BodyEditor, BodyFormatMenu } from './BodyEditor.tsx'
import { RowActions, RowEditor } from './RowEditor.tsx'
import { HEADER_ROWS, QUERY_ROWS } from './rowKinds.ts'
import { type RowEditing, useRowEditing } from './useRowEditing.ts'

export type EditorTab = 'params' | 'headers' | 'body'

interface RequestEditorProps {
  readonly request: EndpointRequestRecord
  readonly change: (edit: RequestEdit) => void
  /** Of the body, where that is JSON. */
  readonly validation: JsonValidation
  /** Of the last run. */
  readonly failure: RunFailure | null
  readonly tab: EditorTab
  readonly onTabChange: (tab: EditorTab) => void
}

export function RequestEditor({
  request,
  change,
  validation,
  failure,
  tab,
  onTabChange,
}: RequestEditorProps) {
  const t = useTranslator()
  const panelId = useId()
  const { queryParams, headers, method, bodyFormat } = request
  const rowsOfTab = {
    params: useRowEditing(QUERY_ROWS, queryParams, (rows) => change(() => ({ queryParams: rows }))),
    headers: useRowEditing(HEADER_ROWS, headers, (rows) => change(() => ({ headers: rows }))),
    body: null,
  }
  const editing = rowsOfTab[tab]
  useWayToRefusedHeader(failure, tab, onTabChange, rowsOfTab.headers, panelId)
  const bodyLabel = isBodylessMethod(method) ? t('본문 없음') : bodyFormatLabel(bodyFormat)
  return (
    <>
      <header className="app-test-bar">
        <Tabs<EditorTab>
          className="app-test-tabs"
          label={t('요청')}
          panelId={panelId}
          tabs={[
            { id: 'params', label: `Params ${rowsInUse(queryParams).length}` },
            { id: 'headers', label: `Headers ${rowsInUse(headers).length}` },
            { id: 'body', label: `Body ${bodyLabel}` },
          ]}
          active={tab}
          onChange={(next) => {
            if (next !== tab) editing?.closeBulk()
            onTabChange(next)
          }}
        />
        {editing ? (
          <RowActions editing={editing} />
        ) : (
          <BodyFormatMenu request={request} change={change} />
        )}
      </header>
      <TabPanel key={tab} id={panelId} active={tab} className="app-test-scroll">
        {editing ? (
          <RowEditor editing={editing} refusedId={failure?.headerId} />
        ) : (
          <BodyEditor request={request} change={change} validation={validation} />
        )}
      </TabPanel>
    </>
  )
}

/** Leads to the header once, so that the tab can be left and come back to. */
function useWayToRefusedHeader(
  failure: RunFailure | null,
  tab: EditorTab,
  onTabChange: (tab: EditorTab) => void,
  { bulkText, closeBulk }: RowEditing,
  panelId: string,
): void {
  const shown = useRef(failure)
  useEffect(() => {
    if (!failure?.headerId || failure === shown.current) return
    if (tab !== 'headers') return onTabChange('headers')
    if (bulkText !== null) return closeBulk()
    shown.current = failure
    const panel = document.getElementById(panelId)
    panel?.querySelector<HTMLElement>('[aria-invalid="true"]')?.focus()
  }, [failure, tab, onTabChange, bulkText, closeBulk, panelId])
}
