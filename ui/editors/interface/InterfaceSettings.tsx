import { ArrowRight } from 'lucide-react'
import { MethodBadge } from '../../core/display/MethodBadge.tsx'
import { useTranslator } from '../../core/language/useAppLanguage.ts'
import type {
  InterfaceMetadata,
  InterfaceSpecContent,
  InterfaceSystem,
} from '../../model/interface/content.ts'
import { FoldingCard } from '../reading/FoldingCard.tsx'
import type { InterfaceEditing } from './interfaceEditing.ts'
import { LabelledText } from './LabelledText.tsx'
import './InterfaceSettings.css'

type Properties<Name> = readonly (readonly [name: Name, label: string, hint?: string])[]

const METADATA: Properties<keyof InterfaceMetadata> = [
  ['interfaceId', 'Interface ID', 'BC002'],
  ['interfaceName', '인터페이스명', '거래처 정보'],
  ['businessDomain', '업무', '영업'],
  ['pattern', 'I/F Pattern'],
  ['method', 'Method', 'POST'],
  ['eventType', 'Event Type'],
  ['eventMode', 'Event Mode'],
  ['schedule', '실행 주기', '매일 01:00'],
]

const SYSTEM: Properties<keyof InterfaceSystem> = [
  ['name', '시스템명'],
  ['protocol', 'Protocol'],
  ['adapter', 'Adapter'],
  ['objectType', 'Object Type'],
  ['operation', 'Operation'],
  ['owner', '담당자'],
]

interface InterfaceSettingsProps {
  readonly value: InterfaceSpecContent
  readonly comparisonValue?: InterfaceSpecContent
  readonly description: string
  readonly sourceName: string
  readonly targetName: string
  readonly editing?: InterfaceEditing
}

/** General facts and the two systems. Closed, it still says who calls whom, and how. */
export function InterfaceSettings({
  value,
  comparisonValue,
  description,
  sourceName,
  targetName,
  editing,
}: InterfaceSettingsProps) {
  const t = useTranslator()
  const method = value.metadata.method.trim()
  const changeIn =
    (group: 'metadata' | 'sourceSystem' | 'targetSystem') => (name: string, text: string) =>
      editing?.change((old) => ({ ...old, [group]: { ...old[group], [name]: text } }))
  return (
    <FoldingCard
      isOpenAtFirst
      hasLongFacts
      title={
        <>
          {t('연동 설정')}
          <span className="docs-interface-card-note">
            {t('기본 정보와 송·수신 시스템 정보를 관리합니다.')}
          </span>
        </>
      }
      right={
        <>
          {method ? <MethodBadge method={method} size="detail" /> : t('Method 미지정')}
          <span>{value.metadata.pattern.trim() || t('Pattern 미지정')}</span>·
          <strong>{sourceName}</strong>
          <ArrowRight />
          <strong>{targetName}</strong>
        </>
      }
    >
      <div className="docs-properties">
        <PropertyGroup
          title={t('기본 정보')}
          note={t('식별 정보와 실행 방식을 정의합니다.')}
          properties={METADATA}
          record={value.metadata}
          previousRecord={comparisonValue?.metadata}
          onChange={changeIn('metadata')}
        />
        <PropertyGroup
          title="Source"
          note={t('송신')}
          properties={SYSTEM}
          record={value.sourceSystem}
          previousRecord={comparisonValue?.sourceSystem}
          onChange={changeIn('sourceSystem')}
        />
        <PropertyGroup
          title="Target"
          note={t('수신')}
          properties={SYSTEM}
          record={value.targetSystem}
          previousRecord={comparisonValue?.targetSystem}
          onChange={changeIn('targetSystem')}
        />
        <LabelledText
          className="docs-property"
          isMultiline
          label={t('문서 설명')}
          placeholder={t('인터페이스의 목적과 범위를 입력하세요.')}
          value={description}
          onChange={(text) => editing?.changeDescription(text)}
        />
      </div>
    </FoldingCard>
  )
}

interface PropertyGroupProps<Name extends string> {
  readonly title: string
  readonly note: string
  readonly record: Readonly<Record<NoInfer<Name>, string>>
  readonly previousRecord?: Readonly<Record<NoInfer<Name>, string>>
  readonly properties: Properties<Name>
  readonly onChange: (name: NoInfer<Name>, text: string) => void
}

function PropertyGroup<Name extends string>({
  title,
  note,
  record,
  previousRecord,
  properties,
  onChange,
}: PropertyGroupProps<Name>) {
  const t = useTranslator()
  // What is English in both languages is no source text: "Method" would come back as "메서드".
  const translateKorean = (text: string) => (/[가-힣]/.test(text) ? t(text) : text)
  return (
    <fieldset className="docs-property-group" aria-label={title}>
      <header>
        <strong>{title}</strong>
        <span>{note}</span>
      </header>
      {properties.map(([name, label, hint = label]) => (
        <LabelledText
          className="docs-property"
          key={name}
          label={translateKorean(label)}
          placeholder={translateKorean(hint)}
          isUpperCase={name === 'method'}
          value={record[name]}
          previousValue={previousRecord?.[name]}
          onChange={(text) => onChange(name, text)}
        />
      ))}
    </fieldset>
  )
}
