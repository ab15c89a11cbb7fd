import { GUIDE_ARTICLE_IDS, type GuideArticleId } from '../../../ui/core/routes/paths.ts'

export interface GuideArticle {
  readonly id: GuideArticleId
  readonly path: string
  readonly title: string
  readonly description: string
  readonly updatedAt: string
}

export const GUIDE_ARTICLES_BY_ID: Readonly<Record<GuideArticleId, GuideArticle>> = {
  'ai-openapi-import': unwritten('ai-openapi-import', 'AI로 만든 OpenAPI를 쿼베인에 가져오는 방법'),
  'api-review-and-release': unwritten(
    'api-review-and-release',
    'API 변경사항을 검토하고 고객사에 전달하는 방법',
  ),
  'openapi-team-workflow': unwritten(
    'openapi-team-workflow',
    'OpenAPI 문서 조회에서 팀의 검토·공유로 이어가는 방법',
  ),
}

export const GUIDE_ARTICLES = GUIDE_ARTICLE_IDS.map((id) => GUIDE_ARTICLES_BY_ID[id])

function unwritten(id: GuideArticleId, title: string): GuideArticle {
  return { id, path: `/guides/${id}`, title, description: title, updatedAt: '2026-10-07' }
}
