import { useId } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { CopyButton } from '../../core/components/CopyButton.tsx'
import { TabPanel, Tabs } from '../../core/components/Tabs.tsx'
import { NumberedCodeLines } from '../../core/display/NumberedCodeLines.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { ApiExamples } from './apiExamples.ts'

export const SUCCESS_TAB = 'success'

interface ResponseExampleProps {
  readonly examples: ApiExamples
  readonly chosenTab: string
  readonly onChooseTab: (tab: string) => void
}

export function ResponseExample({ examples, chosenTab, onChooseTab }: ResponseExampleProps) {
  useAppLanguage()
  const panelId = useId()
  const { responseFormat } = examples
  const tabs = responseTabs(examples)
  const shown = tabs.find(({ id }) => id === chosenTab) ?? tabs[0]
  return (
    <section className="docs-rail-part docs-rail-response">
      <div className="docs-rail-head">
        <h2>{translate('응답 예제')}</h2>
        <Badge>{responseFormat === 'NONE' ? translate('본문 없음') : responseFormat}</Badge>
        {shown && <CopyButton className="docs-rail-copy" value={shown.body} />}
      </div>
      {shown ? (
        <>
          <Tabs
            label={translate('응답 상태')}
            size="sm"
            className="docs-rail-tabs"
            tabs={tabs}
            active={shown.id}
            onChange={onChooseTab}
            panelId={panelId}
          />
          <TabPanel key={shown.id} id={panelId} active={shown.id} isText className="docs-rail-code">
            <NumberedCodeLines value={shown.body || translate('응답 예제가 없습니다.')} />
          </TabPanel>
          <p className="docs-rail-caption">{shown.tooltip}</p>
        </>
      ) : (
        <p className="docs-rail-hint">{translate('등록된 응답 예제가 없습니다.')}</p>
      )}
    </section>
  )
}

function responseTabs({ responseBody, errorExamples }: ApiExamples) {
  const errors = errorExamples.map(({ status, title, body }, index) => ({
    id: `error-${index}`,
    label: status || translate('오류'),
    tooltip: title,
    body,
  }))
  if (!responseBody) return errors
  return [
    { id: SUCCESS_TAB, label: '200', tooltip: translate('성공 응답'), body: responseBody },
    ...errors,
  ]
}
