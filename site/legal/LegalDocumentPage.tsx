import {
  CalendarDays,
  FileText,
  type LucideIcon,
  Mail,
  ReceiptText,
  ShieldCheck,
} from 'lucide-react'
import { LEGAL_DOCUMENT_IDS, type LegalDocumentId } from '../../contract/routes/paths.ts'
import { BUSINESS_INFO } from '../../ui/core/settings/businessInfo.ts'
import { LEGAL_DOCUMENTS } from '../content/legal/index.ts'
import { LEGAL_EFFECTIVE_DATE_LABEL, type LegalSection } from '../content/legal/legalDocument.ts'
import { ArticlePage, Contents } from '../frame/ArticlePage.tsx'
import { Checks } from '../frame/Checks.tsx'
import { PlaceNumber } from '../frame/PlaceNumber.tsx'
import { pathOf } from '../pageNames.ts'
import { CONTACT_HREF, PolicyPage } from '../policy/PolicyPage.tsx'
import '../policy/PolicyPage.css'

const ICONS: Record<LegalDocumentId, LucideIcon> = {
  terms: FileText,
  privacy: ShieldCheck,
  refund: ReceiptText,
}

/** Other texts refer to an article by it, so it is drawn as it is written, and counts for itself. */
const ARTICLE_NUMBER = /^제\d+조 /

export function LegalDocumentPage({ documentId }: { readonly documentId: LegalDocumentId }) {
  const { title, badge, subtitle, summary, sections } = LEGAL_DOCUMENTS[documentId]
  const isCounted = !sections.some(({ title: name }) => ARTICLE_NUMBER.test(name))
  const entries = sections.map((section, index) => ({
    id: legalSectionAnchorId(index),
    label: <SectionTitle title={section.title} />,
  }))
  return (
    <PolicyPage
      page={{ kind: 'legal', id: documentId }}
      icon={ICONS[documentId]}
      eyebrow={badge}
      title={title}
      lead={subtitle}
      facts={<EffectiveDate />}
    >
      <nav className="qv-shell qv-switcher" aria-label="법적 문서 전환">
        {LEGAL_DOCUMENT_IDS.map((id) => (
          <a
            key={id}
            href={pathOf({ kind: 'legal', id })}
            aria-current={id === documentId ? 'page' : undefined}
          >
            {LEGAL_DOCUMENTS[id].linkLabel}
          </a>
        ))}
      </nav>
      <ArticlePage
        className="is-policy"
        contents={<Contents title="문서 목차" entries={entries} isNumbered={isCounted} />}
      >
        {summary && (
          <section className="qv-summary" aria-label="핵심 안내">
            {summary.map(({ label, value }) => (
              <div key={label}>
                <span>{label}</span>
                <strong>{value}</strong>
              </div>
            ))}
          </section>
        )}
        {sections.map((section, index) => (
          <Clause key={section.title} section={section} index={index} isCounted={isCounted} />
        ))}
        <ContactBox />
      </ArticlePage>
    </PolicyPage>
  )
}

function legalSectionAnchorId(index: number): string {
  return `legal-section-${index + 1}`
}

function EffectiveDate() {
  return (
    <div className="qv-date-note">
      <CalendarDays />
      <div>
        <span>시행일</span>
        <strong>{LEGAL_EFFECTIVE_DATE_LABEL}</strong>
        <p>변경되는 내용은 이 페이지에서 시행일과 함께 안내합니다.</p>
      </div>
    </div>
  )
}

interface ClauseProps {
  readonly section: LegalSection
  readonly index: number
  readonly isCounted: boolean
}

function Clause({ section, index, isCounted }: ClauseProps) {
  return (
    <article id={legalSectionAnchorId(index)} className="qv-clause">
      {isCounted && <PlaceNumber index={index} className="qv-clause-number" />}
      <div>
        <h2>
          <SectionTitle title={section.title} />
        </h2>
        {section.paragraphs?.map((text) => (
          <p key={text}>{text}</p>
        ))}
        {section.bullets && <Checks items={section.bullets} className="" />}
      </div>
    </article>
  )
}

/** A title that begins with its number keeps it for reading aloud and copying; it is drawn only once. */
function SectionTitle({ title }: { readonly title: string }) {
  const [number = ''] = /^\d+\. /.exec(title) ?? []
  return (
    <>
      {number && <span className="ui-visually-hidden">{number}</span>}
      {title.slice(number.length)}
    </>
  )
}

function ContactBox() {
  return (
    <section className="qv-call is-box is-row">
      <div>
        <p className="qv-eyebrow is-words">
          <Mail /> 문의처
        </p>
        <h2>정책 내용에 대해 확인이 필요하신가요?</h2>
        <p>궁금한 조항을 적어 보내주시면 이메일로 답변드립니다.</p>
      </div>
      <a className="qv-link" href={CONTACT_HREF}>
        {BUSINESS_INFO.customerEmail || '홈페이지에서 문의하기'}
      </a>
    </section>
  )
}
