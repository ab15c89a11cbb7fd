import type { LocalAiProviderId } from '../../../../contract/api/git.ts'
import { Button } from '../../../core/components/Button.tsx'
import { RadioRows } from '../../../core/components/RadioRows.tsx'
import { SelectField } from '../../../core/components/SelectField.tsx'
import { StatusLine } from '../../../core/components/StatusLine.tsx'
import { useTranslator } from '../../../core/language/useAppLanguage.ts'
import { AI_PROVIDER_NAMES } from '../../agent/toolStatus.ts'
import { GitInput } from './GitInput.tsx'
import type { PanelProps } from './useConnectForm.ts'

const PROVIDERS: readonly LocalAiProviderId[] = ['codex', 'claude']

/** How documents are made: from an OpenAPI file, or by an AI that reads the code. */
export function SourceFields({ page, state }: PanelProps) {
  const t = useTranslator()
  const { form, change } = state
  return (
    <>
      <RadioRows
        label={t('문서 생성 방식')}
        options={[
          {
            value: 'OPENAPI',
            title: t('OpenAPI 파일로 동기화'),
            description: t('YAML·JSON 명세의 변경을 자동 반영'),
          },
          {
            value: 'AI_CODE',
            title: t('AI로 코드 분석'),
            description: t('커밋을 분석해 문서 생성·수정'),
          },
        ]}
        value={form.source}
        disabled={page.isLocked}
        onChange={(source) => change({ source })}
      />
      {form.source === 'OPENAPI' ? (
        <GitInput
          field="openapiPath"
          failure={form.failure}
          label={t('OpenAPI 파일 경로')}
          placeholder={t('예: openapi.json 또는 docs/openapi.yaml')}
          help={t(
            '저장소 루트 기준의 실제 파일 경로를 입력하세요. 파일명·대소문자·확장자(.yaml/.yml/.json)가 일치해야 합니다.',
          )}
          value={form.openapiPath}
          disabled={page.isRunning('connect')}
          onChange={(openapiPath) => change({ openapiPath })}
        />
      ) : (
        <AiFields page={page} state={state} />
      )}
    </>
  )
}

function AiFields({ page, state: { form, change, aiTools, isAiReady } }: PanelProps) {
  const t = useTranslator()
  const providerOption = (value: LocalAiProviderId) => ({
    value,
    label: aiTools.tools.some(({ id, authenticated }) => id === value && authenticated)
      ? t('{0} · 연결 가능', { 0: AI_PROVIDER_NAMES[value] })
      : t('{0} · 설치·로그인 확인', { 0: AI_PROVIDER_NAMES[value] }),
  })
  return (
    <>
      <GitInput
        field="sourcePath"
        failure={form.failure}
        label={t('분석할 소스 폴더')}
        placeholder="src/main/java"
        help={t(
          '저장소 루트 기준 경로입니다. 전체 폴더는 . 으로 지정합니다. 소스 80개·16만 자까지 분석합니다.',
        )}
        value={form.sourcePath}
        disabled={page.isLocked}
        onChange={(sourcePath) => change({ sourcePath })}
      />
      <GitInput
        field="apiPathPrefix"
        failure={form.failure}
        label={`${t('문서화할 API 경로')} ${t('(선택)')}`}
        placeholder="/openapi/"
        help={t(
          '예: /openapi/를 입력하면 이 경로와 하위 API만 문서화하고 /api/는 제외합니다. 공통 DTO·서비스는 분석에 참고합니다. 비워두면 선택한 소스 폴더의 전체 API를 문서화합니다.',
        )}
        maxLength={500}
        value={form.apiPathPrefix}
        disabled={page.isLocked}
        onChange={(apiPathPrefix) => change({ apiPathPrefix })}
      />
      <div className="git-ai-choice">
        <SelectField
          label={t('사용할 AI')}
          options={PROVIDERS.map(providerOption)}
          value={form.aiProvider}
          disabled={page.isLocked || aiTools.isChecking}
          onChange={(aiProvider) => change({ aiProvider })}
        />
        <Button
          size="md"
          busy={aiTools.isChecking}
          busyText={t('AI 연결 확인 중')}
          disabled={page.isLocked}
          onClick={aiTools.check}
        >
          {t('AI 연결 다시 확인')}
        </Button>
        {!aiTools.isChecking && aiTools.failure !== null && (
          <StatusLine tone="error">
            {t(
              'AI 연결을 확인하지 못했습니다. 앱을 다시 실행하거나 AI 연동 화면에서 연결을 확인해 주세요.',
            )}
          </StatusLine>
        )}
        {!aiTools.isChecking && !isAiReady && (
          <p className="git-help is-warning">
            {t(
              '이 PC의 AI 연동 화면에서 설치·로그인을 확인하고, 현재 계정으로 사용할 AI를 연결해 주세요.',
            )}
          </p>
        )}
        <p className="git-help">
          {t(
            '선택한 커밋의 소스를 지정한 AI에 전달합니다. AI 이용 요금·사용량은 해당 계정 기준이며 분석에 수 분이 걸릴 수 있습니다. 이후 Push는 분석 대기 상태로 표시되고, 앱에서 결과를 확인해 기존 문서에 반영합니다.',
          )}
        </p>
      </div>
    </>
  )
}
