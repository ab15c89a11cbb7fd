import { TOPIC_PAGE_IDS, type TopicPageId } from '../../../ui/core/routes/paths.ts'

export interface LandingPage {
  readonly id: TopicPageId
  readonly path: string
  readonly title: string
  readonly seoTitle: string
  readonly metaDescription: string
  readonly heroTitle: string
}

export const LANDING_PAGES_BY_ID: Readonly<Record<TopicPageId, LandingPage>> = {
  'api-document-writing': unwritten('api-document-writing', 'API 문서 작성 툴'),
  'api-document-sharing': unwritten('api-document-sharing', 'API 문서 공유'),
  'api-spec-management': unwritten('api-spec-management', 'API 명세서 관리'),
  'api-document-template': unwritten('api-document-template', 'API 문서 양식'),
  'swagger-openapi-docs': unwritten('swagger-openapi-docs', 'Swagger·OpenAPI 문서 관리'),
  'api-change-history': unwritten('api-change-history', 'API 변경 이력 관리'),
  'api-public-link': unwritten('api-public-link', 'API 문서 공개 링크'),
}

export const LANDING_PAGES = TOPIC_PAGE_IDS.map((id) => LANDING_PAGES_BY_ID[id])

function unwritten(id: TopicPageId, title: string): LandingPage {
  return { id, path: `/${id}`, title, seoTitle: title, metaDescription: title, heroTitle: title }
}
