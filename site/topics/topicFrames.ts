import { SECURITY_PAGE_PATH, type TopicPageId } from '../../contract/routes/paths.ts'
import type { SiteLink } from '../frame/SiteHeader.tsx'
import { pathOf } from '../pageNames.ts'

/** What stands around a topic: its links, and what the start of the demo announces. */
interface TopicFrame {
  readonly headerLinks: readonly SiteLink[]
  readonly footerLinks: readonly SiteLink[]
  readonly demo: { readonly title: string; readonly description: string }
}

export function topicFrame(id: TopicPageId): TopicFrame {
  const { header, footer, demo } = id === 'api-document-writing' ? WRITING : GENERAL
  const toLink = ([target, label]: TopicLink): SiteLink => ({
    href: pathOf({ kind: 'topic', id: target }),
    label,
    isCurrent: target === id,
  })
  return {
    headerLinks: [{ href: '/', label: '홈' }, ...header.map(toLink)],
    footerLinks: [
      {
        href: pathOf({ kind: 'guide', id: 'ai-openapi-import' }),
        label: 'AI 명세 가져오기 가이드',
      },
      ...footer.map(toLink),
      { href: SECURITY_PAGE_PATH, label: '보안' },
      { href: pathOf({ kind: 'legal', id: 'privacy' }), label: '개인정보처리방침' },
    ],
    demo,
  }
}

type TopicLink = readonly [target: TopicPageId, label: string]

interface FrameTexts {
  readonly header: readonly TopicLink[]
  readonly footer: readonly TopicLink[]
  readonly demo: TopicFrame['demo']
}

const WRITING_LINKS: readonly TopicLink[] = [
  ['api-document-writing', 'API 문서 작성 툴'],
  ['api-document-template', 'API 문서 양식'],
  ['swagger-openapi-docs', 'Swagger 문서'],
]

const WRITING: FrameTexts = {
  header: WRITING_LINKS,
  footer: WRITING_LINKS,
  demo: {
    title: 'API 문서 작성 데모를 준비하고 있습니다',
    description:
      '기본 정보, 헤더·파라미터, JSON/XML 본문, 오류 응답 작성 화면을 확인할 수 있습니다.',
  },
}

const GENERAL: FrameTexts = {
  header: [
    ['api-document-writing', 'API 문서 작성'],
    ['api-document-sharing', 'API 문서 공유'],
    ['api-change-history', '변경 이력'],
  ],
  footer: [
    ['api-document-writing', 'API 문서 작성'],
    ['api-document-sharing', 'API 문서 공유'],
    ['api-spec-management', 'API 명세서 관리'],
    ['api-public-link', '공개 링크'],
  ],
  demo: {
    title: '파트너 API 운영 데모를 준비하고 있습니다',
    description: '문서 작성, 변경 검토, 배포 문서, 공개 링크 흐름을 이어서 확인할 수 있습니다.',
  },
}
