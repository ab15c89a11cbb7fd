import { Play } from 'lucide-react'
import { useId, useLayoutEffect, useMemo, useRef } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { Button } from '../../core/components/Button.tsx'
import { CopyButton } from '../../core/components/CopyButton.tsx'
import { Dot } from '../../core/components/Dot.tsx'
import { type TabItem, TabPanel, Tabs } from '../../core/components/Tabs.tsx'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { NumberedCodeLines } from '../../core/display/NumberedCodeLines.tsx'
import { translate } from '../../core/language/translate.ts'
import { useAppLanguage } from '../../core/language/useAppLanguage.ts'
import type { ApiExamples } from './apiExamples.ts'
import { curlText, httpText, sentBody } from './requestTexts.ts'

const TEXT_OF_TAB = { curl: curlText, http: httpText, body: sentBody }

export type RequestTab = keyof typeof TEXT_OF_TAB

interface RequestExampleProps {
  readonly examples: ApiExamples
  readonly chosenTab: RequestTab
  readonly onChooseTab: (tab: RequestTab) => void
  readonly editing: boolean
  readonly onTest?: () => void
}

export function RequestExample({
  examples: { endpoint, request, requestFormat },
  chosenTab,
  onChooseTab,
  editing,
  onTest,
}: RequestExampleProps) {
  useAppLanguage()
  const panelId = useId()
  const panel = useRef<HTMLDivElement>(null)
  const hasBody = sentBody(request) !== ''
  const tab = chosenTab === 'body' && !hasBody ? 'curl' : chosenTab
  // An editor draws the rail at every key, but the examples follow later.
  const text = useMemo(() => TEXT_OF_TAB[tab](request), [tab, request])
  const tabs: TabItem<RequestTab>[] = [
    { id: 'curl', label: 'cURL' },
    { id: 'http', label: 'HTTP' },
  ]
  if (hasBody) tabs.push({ id: 'body', label: translate('본문') })

  // biome-ignore lint/correctness/useExhaustiveDependencies: another request is read from its start
  useLayoutEffect(() => {
    if (!panel.current) return
    panel.current.scrollTop = 0
    panel.current.scrollLeft = 0
  }, [tab, request.method, request.url])

  return (
    <section className="docs-rail-part docs-rail-request">
      <div className="docs-rail-head">
        <h2>{translate('요청 예제')}</h2>
        <Badge>{hasBody ? requestFormat : 'HTTP'}</Badge>
        <CopyButton className="docs-rail-copy" value={text} />
      </div>
      <p className="docs-rail-url">
        <MethodBadge size="text" method={request.method} />
        <code title={endpoint}>{endpoint || translate('요청 경로를 입력하세요')}</code>
      </p>
      <Tabs
        label={translate('요청 예시 형식')}
        size="sm"
        className="docs-rail-tabs"
        tabs={tabs}
        active={tab}
        onChange={onChooseTab}
        panelId={panelId}
      />
      <TabPanel ref={panel} id={panelId} active={tab} isText className="docs-rail-code">
        <NumberedCodeLines value={text} />
      </TabPanel>
      <div className="docs-rail-foot">
        {onTest && (
          <Button block icon={Play} onClick={() => onTest()}>
            {translate('이 요청으로 테스트')}
          </Button>
        )}
        {editing && (
          <p className="docs-rail-live">
            <Dot tone="success" />
            {translate('작성 내용이 예제에 실시간으로 반영됩니다.')}
          </p>
        )}
      </div>
    </section>
  )
}
