import { type CSSProperties, type ReactNode, use } from 'react'
import { Badge } from '../../core/components/Badge.tsx'
import { SectionTitle } from '../../core/components/SectionTitle.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type { InterfaceSpecContent } from '../../model/interface/content.ts'
import { HeaderConventionPanel } from './HeaderConventionPanel.tsx'
import { InterfaceMappingPanel } from './InterfaceMappingPanel.tsx'
import { InterfaceSettings } from './InterfaceSettings.tsx'
import type { InterfaceControls, InterfaceEditing, ValueProps } from './interfaceEditing.ts'
import { ControlsContext, READING_CONTROLS } from './readingControls.tsx'
import { TONES } from './tones.ts'
import './InterfaceWorkspace.css'

interface InterfaceWorkspaceProps {
  readonly value: InterfaceSpecContent
  /** Another version, against which this one is marked. Only for reading. */
  readonly comparisonValue?: InterfaceSpecContent
  /** Those of a comparison are handed in, so that a reader loads none of it. */
  readonly controls?: InterfaceControls
  readonly description: string
  /** Without it the workspace is read-only. */
  readonly editing?: InterfaceEditing
}

/** An interface specification from its settings to its samples. It fits itself to its own width. */
export function InterfaceWorkspace({
  value,
  comparisonValue,
  description,
  editing,
  controls = editing?.controls ?? READING_CONTROLS,
}: InterfaceWorkspaceProps) {
  const t = useTranslator()
  const names = {
    sourceName: value.sourceSystem.name.trim() || t('송신 시스템'),
    targetName: value.targetSystem.name.trim() || t('수신 시스템'),
  }
  const isDeep = TONES.some((tone) => value[`${tone}Mappings`].some(({ depth }) => depth > 4))
  return (
    <ControlsContext value={controls}>
      <div className="docs-interface" style={{ '--is-deep': Number(isDeep) } as CSSProperties}>
        <div>
          <p className="docs-interface-intro">
            <strong>{t('인터페이스 설계')}</strong>{' '}
            {t('송·수신 항목을 연결하고 요청과 응답의 규격을 관리합니다.')}
          </p>
          <InterfaceSettings {...names} {...{ value, comparisonValue, description, editing }} />
        </div>
        <Section
          title={t('요청 헤더 규약')}
          note={t('수신 업체가 작성하고 송신 업체가 요청마다 적용하는 공동 규약입니다.')}
        >
          <HeaderConventionPanel
            {...names}
            headers={value.requestHeaders}
            comparisonHeaders={comparisonValue?.requestHeaders}
            editing={editing?.headers}
          />
        </Section>
        <Section
          title={t('요청·응답 매핑')}
          note={t(
            '왼쪽은 송신 시스템, 오른쪽은 수신 시스템입니다. 같은 행의 항목이 서로 연결됩니다.',
          )}
        >
          {TONES.map((tone) => (
            <InterfaceMappingPanel
              key={tone}
              {...names}
              tone={tone}
              rows={value[`${tone}Mappings`]}
              comparisonRows={comparisonValue?.[`${tone}Mappings`]}
              editing={editing?.[tone]}
            />
          ))}
        </Section>
        <Section
          title={t('Payload 샘플')}
          note={t('전달할 요청과 처리 후 반환할 응답 데이터의 예시입니다.')}
        >
          <div className="spec-samples">
            <PayloadSample
              title="Request payload"
              label={t('요청 샘플 JSON')}
              value={value.requestSample}
              previousValue={comparisonValue?.requestSample}
              onChange={(requestSample) => editing?.change((old) => ({ ...old, requestSample }))}
            />
            <PayloadSample
              title="Response payload"
              label={t('응답 샘플 JSON')}
              value={value.responseSample}
              previousValue={comparisonValue?.responseSample}
              onChange={(responseSample) => editing?.change((old) => ({ ...old, responseSample }))}
            />
          </div>
        </Section>
      </div>
    </ControlsContext>
  )
}

interface SectionProps {
  readonly title: string
  readonly note: string
  readonly children: ReactNode
}

function Section({ title, note, children }: SectionProps) {
  return (
    <section>
      <SectionTitle title={title} note={note} />
      {children}
    </section>
  )
}

function PayloadSample({ title, ...sample }: ValueProps<string> & { readonly title: string }) {
  const t = useTranslator()
  const { Sample } = use(ControlsContext)
  return (
    <div>
      <header>
        <h3>{title}</h3>
        <Badge>{t('필드 연동')}</Badge>
      </header>
      <Sample {...sample} />
    </div>
  )
}
