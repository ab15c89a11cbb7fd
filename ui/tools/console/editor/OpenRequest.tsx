import { type Ref, useMemo } from 'react'
import type { Id } from '../../../../contract/api/common.ts'
import { Banner } from '../../../core/components/Banner.tsx'
import { useAppLanguage, useTranslator } from '../../../core/language/useAppLanguage.ts'
import { validateJson } from '../../../model/json/jsonValidation.ts'
import { AnswerView } from '../answer/AnswerView.tsx'
import { type EndpointRequestRecord, type RequestEdit, sendsBody } from '../requests/records.ts'
import type { Run } from '../run/useRun.ts'
import { AddressBar } from './AddressBar.tsx'
import { type EditorTab, RequestEditor } from './RequestEditor.tsx'
import { RequestHead } from './RequestHead.tsx'
import { SplitPanes } from './SplitPanes.tsx'

interface OpenRequestProps {
  readonly workspaceId: Id
  readonly request: EndpointRequestRecord
  readonly change: (edit: RequestEdit) => void
  readonly isSaved: boolean
  readonly losesSecrets: boolean
  readonly run: Run
  readonly tab: EditorTab
  readonly onTabChange: (tab: EditorTab) => void
  readonly addressField: Ref<HTMLInputElement>
}

/** One request above its answer. Another request is another `key`: no typed text passes over. */
export function OpenRequest({
  workspaceId,
  isSaved,
  losesSecrets,
  run,
  addressField,
  ...editor
}: OpenRequestProps) {
  const t = useTranslator()
  const language = useAppLanguage()
  const { request, change } = editor
  const json = request.bodyFormat === 'JSON' ? request.body : ''
  // biome-ignore lint/correctness/useExhaustiveDependencies: its message follows the language
  const validation = useMemo(() => validateJson(json), [json, language])
  const hasBrokenBody = sendsBody(request) && !validation.isEmpty && !validation.isValid

  return (
    <>
      <RequestHead request={request} change={change} isSaved={isSaved} />
      <AddressBar
        request={request}
        change={change}
        field={addressField}
        isRunning={run.isRunning}
        canSend={!hasBrokenBody}
        onSend={() => void run.start(request)}
      >
        {hasBrokenBody && <Banner tone="danger">{t('JSON 본문을 확인해 주세요.')}</Banner>}
        {run.failure && <Banner tone="danger">{t(run.failure.text)}</Banner>}
        {losesSecrets && (
          <Banner>
            {t('암호화해 저장할 수 없는 비밀 값과 이를 담은 본문은 창을 닫으면 사라집니다.')}
          </Banner>
        )}
      </AddressBar>
      <SplitPanes
        workspaceId={workspaceId}
        editor={<RequestEditor {...editor} validation={validation} failure={run.failure} />}
        answer={<AnswerView answer={run.answer} isRunning={run.isRunning} />}
      />
    </>
  )
}
