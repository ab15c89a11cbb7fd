import { ArrowRight, Monitor, ShieldCheck } from 'lucide-react'
import type { ReactNode } from 'react'
import { Badge } from '../../ui/core/components/Badge.tsx'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import {
  GIT_GUIDE_FAQ,
  GIT_GUIDE_PIPELINE_STEPS,
  GIT_GUIDE_PREPARATIONS,
  GIT_GUIDE_RESULT_STATES,
  GIT_GUIDE_RULES,
  GIT_GUIDE_SCREEN,
  GIT_GUIDE_SECURITY_LEAD,
  GIT_GUIDE_SECURITY_NOTES,
  GIT_GUIDE_SETUP_STEPS,
} from '../content/gitGuide.ts'
import { SERVICE } from '../content/service.ts'
import { Checks } from '../frame/Checks.tsx'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import { Questions } from '../frame/Questions.tsx'
import { Statements } from '../frame/Statements.tsx'
import { screenshotUrl } from '../screenshots/index.ts'
import { Screenshot } from '../screenshots/Screenshot.tsx'

export function ProductScreen() {
  return (
    <Section
      name="screen"
      isBand
      isSplit
      eyebrow="실제 제품 화면"
      heading="연결 상태와 반영 결과를 한곳에서 확인하세요."
      lead={GIT_GUIDE_SCREEN.lead}
    >
      <figure className="qv-shot">
        <a
          className="qv-shot-button"
          href={screenshotUrl('git-automation-screen')}
          target="_blank"
          rel="noopener noreferrer"
          aria-label="Git 문서 동기화 실제 제품 화면 원본 보기"
        >
          <Screenshot image="git-automation-screen" alt={GIT_GUIDE_SCREEN.alt} />
        </a>
        <figcaption>
          <strong>
            <Monitor />
            실제 제품 UI
          </strong>
          <span>안내용 예시 저장소와 데이터</span>
          <span>이미지를 누르면 원본 크기로 볼 수 있습니다.</span>
        </figcaption>
      </figure>
    </Section>
  )
}

export function HowItWorks() {
  return (
    <Section
      id="how-it-works"
      name="flow"
      eyebrow="동작 원리"
      heading="Push 한 번이 문서 버전이 되기까지."
      lead={SERVICE.git.queue}
    >
      <ol className="qv-columns git-guide-pipeline">
        {GIT_GUIDE_PIPELINE_STEPS.map(({ icon: Icon, title, description }, index) => (
          <li key={title} className="qv-column">
            <div>
              <PlaceNumber index={index} />
              <Icon />
            </div>
            <h3>{title}</h3>
            <p>{description}</p>
          </li>
        ))}
      </ol>
      <Statements items={GIT_GUIDE_RULES} />
    </Section>
  )
}

export function Setup() {
  return (
    <Section
      id="setup"
      name="setup"
      isBand
      isSplit
      eyebrow="연동 방법"
      heading={
        <>
          관리자 한 명이 <br />
          5단계로 연결합니다.
        </>
      }
      belowHeading={
        <div className="git-guide-preparations">
          <strong>시작 전에 준비할 것</strong>
          <Checks items={GIT_GUIDE_PREPARATIONS} />
        </div>
      }
    >
      <ol className="git-guide-steps">
        {GIT_GUIDE_SETUP_STEPS.map(({ title, description }, index) => (
          <li key={title}>
            <span className="qv-number">{index + 1}</span>
            <h3>{title}</h3>
            <p>{description}</p>
          </li>
        ))}
      </ol>
    </Section>
  )
}

export function Providers() {
  return (
    <Section
      name="provider"
      eyebrow="공급자별 권한"
      heading="필요한 범위만 승인합니다."
      lead={SERVICE.git.readOnly}
    >
      <div className="qv-table-frame">
        <table className="qv-table is-stacking" aria-label="Git 공급자별 연동 방식">
          <thead>
            <tr>
              <th>공급자</th>
              <th>연동 방식</th>
              <th>필요 권한</th>
              <th>Push 감지</th>
            </tr>
          </thead>
          <tbody>
            {SERVICE.git.providers.map(({ name, connection, permissions, pushDetection }) => (
              <tr key={name}>
                <td>
                  <strong>{name}</strong>
                </td>
                <td>{connection}</td>
                <td>{permissions}</td>
                <td>{pushDetection}</td>
              </tr>
            ))}
          </tbody>
        </table>
      </div>
    </Section>
  )
}

export function Security() {
  return (
    <Section
      id="security"
      name="security"
      isBand
      eyebrow={
        <>
          <ShieldCheck />
          SECURITY BY SCOPE
        </>
      }
      heading={
        <>
          원본 코드를 저장하지 않고, <br />
          지정한 파일만 처리합니다.
        </>
      }
      lead={GIT_GUIDE_SECURITY_LEAD}
      belowHeading={
        <a className="qv-link" href="/security">
          전체 보안 기준 보기
          <ArrowRight />
        </a>
      }
    >
      <Statements items={GIT_GUIDE_SECURITY_NOTES} />
    </Section>
  )
}

export function Results() {
  return (
    <Section name="status" isSplit eyebrow="결과 읽기" heading="상태 메시지는 이렇게 보면 됩니다.">
      <dl className="git-guide-states">
        {GIT_GUIDE_RESULT_STATES.map(({ label, tone, explanation }) => (
          <div key={label}>
            <dt>
              <Badge tone={tone}>{label}</Badge>
            </dt>
            <dd>{explanation}</dd>
          </div>
        ))}
      </dl>
    </Section>
  )
}

export function Faq() {
  return (
    <Section name="faq" isSplit eyebrow="자주 묻는 질문" heading="연결하기 전에 확인하세요.">
      <Questions questions={GIT_GUIDE_FAQ} />
    </Section>
  )
}

interface SectionProps {
  readonly id?: string
  /** Part of the heading's id. */
  readonly name: string
  readonly isBand?: boolean
  /** The heading stands beside the content, not above it. */
  readonly isSplit?: boolean
  readonly eyebrow: ReactNode
  readonly heading: ReactNode
  readonly lead?: string
  readonly belowHeading?: ReactNode
  readonly children: ReactNode
}

function Section({
  id,
  name,
  isBand,
  isSplit,
  eyebrow,
  heading,
  lead,
  belowHeading,
  children,
}: SectionProps) {
  const headingId = `git-guide-${name}-title`
  return (
    <section
      id={id}
      className={joinClassNames('qv-section', isBand && 'is-band')}
      aria-labelledby={headingId}
    >
      <div className={joinClassNames('qv-shell', isSplit ? 'qv-split' : 'git-guide-stack')}>
        <header className="qv-heading">
          <p className="qv-eyebrow is-words">{eyebrow}</p>
          <h2 id={headingId}>{heading}</h2>
          {lead && <p className="qv-lead">{lead}</p>}
          {belowHeading}
        </header>
        {children}
      </div>
    </section>
  )
}
