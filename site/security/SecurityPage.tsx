import { Info, Mail, ShieldCheck } from 'lucide-react'
import { BUSINESS_INFO } from '../../ui/core/settings/businessInfo.ts'
import { SECURITY_HEAD } from '../content/heads.ts'
import {
  SECURITY_CURRENT_CONTROLS,
  SECURITY_DATA_INTRODUCTION,
  SECURITY_DATA_POLICIES,
  SECURITY_FACTS,
  SECURITY_FAQ,
  SECURITY_INFRASTRUCTURE,
  SECURITY_PRINCIPLES,
} from '../content/security.ts'
import { SERVICE } from '../content/service.ts'
import { ArticlePage, Contents } from '../frame/ArticlePage.tsx'
import { Checks } from '../frame/Checks.tsx'
import { FactList } from '../frame/FactList.tsx'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import { Questions } from '../frame/Questions.tsx'
import { Statements } from '../frame/Statements.tsx'
import { CONTACT_HREF, PolicyPage } from '../policy/PolicyPage.tsx'
import '../policy/PolicyPage.css'

const SECTIONS = [
  {
    id: 'security-principles',
    label: '운영 원칙',
    heading: '고객 API 문서를 운영 자산으로 취급합니다',
    body: <Statements items={SECURITY_PRINCIPLES} />,
  },
  {
    id: 'data-policy',
    label: '고객 데이터 처리',
    heading: '서비스 제공 목적 안에서만 다룹니다',
    body: (
      <>
        <p>{SECURITY_DATA_INTRODUCTION}</p>
        <Statements items={SECURITY_DATA_POLICIES} isLong />
      </>
    ),
  },
  {
    id: 'infrastructure',
    label: '저장 및 인프라',
    heading: '현재 사용하는 기반을 그대로 공개합니다',
    body: <Infrastructure />,
  },
  {
    id: 'current-controls',
    label: '현재 보호 조치',
    heading: '실제 서비스 흐름에 적용된 항목입니다',
    body: <Checks items={SECURITY_CURRENT_CONTROLS} className="qv-measures" />,
  },
  {
    id: 'security-roadmap',
    label: '강화 계획',
    heading: '인증 보유 여부와 준비 항목을 섞어 말하지 않습니다',
    body: <HardeningPlan />,
  },
  {
    id: 'security-faq',
    label: '자주 묻는 질문',
    heading: '도입 검토에서 먼저 확인하는 내용',
    body: <Questions questions={SECURITY_FAQ} mark="icon" />,
  },
]

export function SecurityPage() {
  return (
    <PolicyPage
      page={{ kind: 'security' }}
      icon={ShieldCheck}
      eyebrow="SECURITY & DATA"
      title={SECURITY_HEAD.headline}
      lead="현재 적용 중인 보호 조치와 아직 준비 중인 항목을 구분해 공개합니다."
      facts={<FactList facts={SECURITY_FACTS} />}
    >
      <ArticlePage
        className="is-policy is-ruled"
        contents={
          <Contents title="보안 안내 목차" entries={SECTIONS} isNumbered>
            <a className="qv-link" href={CONTACT_HREF}>
              <Mail />
              보안 문의
            </a>
          </Contents>
        }
      >
        {SECTIONS.map(({ id, label, heading, body }, index) => (
          <section key={id} id={id} className="qv-security-part">
            <header>
              <p>
                <PlaceNumber index={index} className="qv-security-number" />
                {label}
              </p>
              <h2>{heading}</h2>
            </header>
            {body}
          </section>
        ))}
        <ReviewCall />
      </ArticlePage>
    </PolicyPage>
  )
}

function Infrastructure() {
  return (
    <div className="qv-table-frame">
      <table className="qv-table is-stacking">
        <thead>
          <tr>
            <th>구분</th>
            <th>현재 기준</th>
            <th>설명</th>
          </tr>
        </thead>
        <tbody>
          {SECURITY_INFRASTRUCTURE.map(({ icon: Icon, title, value, description }) => (
            <tr key={title}>
              <td>
                <span className="qv-cell">
                  <Icon />
                  {title}
                </span>
              </td>
              <td>
                <strong className="qv-cell">{value}</strong>
              </td>
              <td>{description}</td>
            </tr>
          ))}
        </tbody>
      </table>
    </div>
  )
}

function HardeningPlan() {
  return (
    <>
      <div className="qv-note is-line">
        <Info />
        <p>
          <strong>{SERVICE.certification.statement}</strong> 도입 요구가 생기는 항목부터 순서대로
          보강합니다.
        </p>
      </div>
      <ol className="qv-measures">
        {SERVICE.hardeningPlan.map((item, index) => (
          <li key={item}>
            <PlaceNumber index={index} className="qv-measures-number" />
            {item}
          </li>
        ))}
      </ol>
    </>
  )
}

function ReviewCall() {
  return (
    <section className="qv-call is-box is-row">
      <div>
        <p className="qv-eyebrow is-words">
          <ShieldCheck /> 보안 검토
        </p>
        <h2>고객사 내부 검토 자료가 필요하신가요?</h2>
        <p>
          NDA/DPA, 데이터 삭제 기준 또는 보안 질문지를 보내주세요.
          {/* The desktop application opens no mail addresses. */}
          {BUSINESS_INFO.customerEmail && (
            <b className="qv-address">{BUSINESS_INFO.customerEmail}</b>
          )}
        </p>
      </div>
      <a className="qv-button qv-button-accent" href={CONTACT_HREF}>
        보안 문의하기
      </a>
    </section>
  )
}
