import type { LucideIcon } from 'lucide-react'
import type { ReactNode } from 'react'
import { joinClassNames } from '../../ui/core/components/joinClassNames.ts'
import { BUSINESS_INFO } from '../../ui/core/settings/businessInfo.ts'
import { SiteFooter } from '../frame/SiteFooter.tsx'
import { SiteHeader } from '../frame/SiteHeader.tsx'
import { SitePage } from '../frame/SitePage.tsx'
import { type ContentPageName, pathOf } from '../pageNames.ts'
import './PolicyPage.css'

const POLICY_LINKS = [
  { href: pathOf({ kind: 'security' }), label: '보안' },
  { href: pathOf({ kind: 'legal', id: 'terms' }), label: '이용약관' },
  { href: pathOf({ kind: 'legal', id: 'privacy' }), label: '개인정보처리방침' },
  { href: pathOf({ kind: 'legal', id: 'refund' }), label: '환불·해지' },
]

/** Without an address of the operator's, the form of the home page reaches him. */
export const CONTACT_HREF = BUSINESS_INFO.customerEmail
  ? `mailto:${BUSINESS_INFO.customerEmail}`
  : '/#contact'

interface PolicyPageProps {
  readonly page: ContentPageName
  readonly icon: LucideIcon
  readonly eyebrow: string
  readonly title: string
  readonly lead: string
  /** At the right of the title. */
  readonly facts: ReactNode
  readonly children: ReactNode
}

/** The frame and the opening that the security page and the legal pages share. */
export function PolicyPage({
  page,
  icon: Icon,
  eyebrow,
  title,
  lead,
  facts,
  children,
}: PolicyPageProps) {
  const links = POLICY_LINKS.map((link) => ({ ...link, isCurrent: link.href === pathOf(page) }))
  return (
    <SitePage
      className="qv-policy"
      header={
        <SiteHeader
          kind="policy"
          label="정책 페이지"
          links={[{ href: '/', label: '홈' }, ...links]}
        />
      }
      footer={
        <SiteFooter
          tagline="서비스 운영 기준과 고객 데이터 처리 원칙을 투명하게 안내합니다."
          label="하단 정책 페이지"
          links={links}
          hasArrows
        />
      }
    >
      <section className="qv-shell qv-policy-head">
        <div className="qv-heading">
          <p className={joinClassNames('qv-eyebrow', /[a-z]/.test(eyebrow) && 'is-words')}>
            <Icon />
            {eyebrow}
          </p>
          <h1>{title}</h1>
          <p className="qv-article-lead">{lead}</p>
        </div>
        {facts}
      </section>
      {children}
    </SitePage>
  )
}
