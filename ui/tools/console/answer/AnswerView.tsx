import { useId, useState } from 'react'
import { CodeView } from '../../../core/codeEditor/CodeView.tsx'
import { Badge } from '../../../core/components/Badge.tsx'
import { Skeleton } from '../../../core/components/Skeleton.tsx'
import { Spinner } from '../../../core/components/Spinner.tsx'
import { TabPanel, Tabs } from '../../../core/components/Tabs.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { type Answer, formatTextByteSize, statusTone } from './answer.ts'
import './AnswerView.css'

interface AnswerViewProps {
  /** The last one, also while the next is awaited. */
  readonly answer: Answer | null
  readonly isRunning: boolean
}

type AnswerTab = 'body' | 'headers'

export function AnswerView({ answer, isRunning }: AnswerViewProps) {
  const t = useTranslator()
  const panelId = useId()
  const [choice, setChoice] = useState({ answer, tab: 'body' as AnswerTab })
  // Every answer begins with its body.
  const tab = choice.answer === answer ? choice.tab : 'body'
  const shown = isRunning ? null : answer
  const tone = statusTone(shown?.statusCode ?? null)
  return (
    <>
      <header className="app-test-bar app-test-answer-bar">
        <h2 lang="en">Response</h2>
        <Badge key={shown?.id} tone={tone} className={shown ? 'ui-status-confirm' : undefined}>
          {isRunning ? t('실행 중') : shown ? t('완료') : t('대기')}
        </Badge>
        <Tabs<AnswerTab>
          className="app-test-tabs"
          label={t('응답')}
          panelId={panelId}
          tabs={[
            { id: 'body', label: 'Body' },
            { id: 'headers', label: `Headers ${answer?.headers.length ?? 0}` },
          ]}
          active={tab}
          onChange={(next) => setChoice({ answer, tab: next })}
        />
        <dl aria-live="polite">
          <dt className="ui-visually-hidden">{t('상태')}</dt>
          <dd className="ui-truncate" data-status-tone={tone}>
            {shown ? `${shown.statusCode} ${shown.statusText}` : t(isRunning ? '요청 중' : '대기')}
          </dd>
          <dt className="ui-visually-hidden">{t('시간')}</dt>
          <dd>{shown ? `${shown.durationMs}ms` : '-'}</dd>
          <dt className="ui-visually-hidden">{t('크기')}</dt>
          <dd>{shown ? formatTextByteSize(shown.byteCount) : '-'}</dd>
        </dl>
      </header>
      <TabPanel
        id={panelId}
        active={tab}
        isText={tab === 'headers'}
        className="app-test-scroll app-test-answer"
      >
        <div aria-live="polite" aria-busy={isRunning}>
          {isRunning ? <Waiting /> : <Content answer={answer} tab={tab} />}
        </div>
      </TabPanel>
    </>
  )
}

function Waiting() {
  const t = useTranslator()
  const text = t('응답을 기다리고 있습니다')
  return (
    <>
      <p className="app-test-waiting" aria-hidden>
        <Spinner />
        {text}
      </p>
      <Skeleton label={text} paragraphs={[[38, 82, 56, 70]]} />
    </>
  )
}

function Content({ answer, tab }: { readonly answer: Answer | null; readonly tab: AnswerTab }) {
  const t = useTranslator()
  if (!answer) return <p className="app-test-nothing">{t('응답 대기')}</p>
  const { body, prettyJson, headers } = answer
  if (tab === 'body') {
    return (
      <CodeView
        label={t('응답 본문')}
        text={prettyJson ?? (/\S/.test(body) ? body : t('(빈 응답 본문)'))}
        syntax={prettyJson === null ? 'plain' : 'json'}
      />
    )
  }
  if (headers.length === 0) return <p className="app-test-nothing">{t('응답 헤더 없음')}</p>
  return (
    <dl className="app-test-answer-headers">
      {headers.map(({ key, value }, index) => (
        // biome-ignore lint/suspicious/noArrayIndexKey: names repeat, and the list never changes
        <div key={index}>
          <dt>{key}</dt>
          <dd>{value || '-'}</dd>
        </div>
      ))}
    </dl>
  )
}
