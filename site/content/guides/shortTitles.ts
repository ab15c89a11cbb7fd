import type { GuideArticleId } from '../../../contract/routes/paths.ts'

/** Apart from the guides, so that a page can link to them without loading their texts. */
export const GUIDE_SHORT_TITLES: Readonly<Record<GuideArticleId, string>> = {
  'ai-openapi-import': 'AI 명세 가져오기',
  'api-review-and-release': '검토부터 고객사 전달까지',
  'openapi-team-workflow': 'OpenAPI와 팀 문서 운영',
}
