import { GUIDE_ARTICLE_IDS, type GuideArticleId } from '../../../contract/routes/paths.ts'
import { pathOf } from '../../pageNames.ts'
import { AI_IMPORT } from './aiImport.ts'
import type { Guide, GuideArticle } from './guideArticle.ts'
import { REVIEW_AND_RELEASE } from './reviewAndRelease.ts'
import { TEAM_WORKFLOW } from './teamWorkflow.ts'

export type { GuideArticle }

export const GUIDE_ARTICLES_BY_ID: Readonly<Record<GuideArticleId, GuideArticle>> = {
  'ai-openapi-import': at('ai-openapi-import', AI_IMPORT),
  'api-review-and-release': at('api-review-and-release', REVIEW_AND_RELEASE),
  'openapi-team-workflow': at('openapi-team-workflow', TEAM_WORKFLOW),
}

export const GUIDE_ARTICLES = GUIDE_ARTICLE_IDS.map((id) => GUIDE_ARTICLES_BY_ID[id])

export const EXAMPLE_OPENAPI_FILE_NAME = 'orders-openapi.json'
/** The file lies in ui/public. */
export const EXAMPLE_OPENAPI_FILE_PATH = `/examples/${EXAMPLE_OPENAPI_FILE_NAME}`

function at(id: GuideArticleId, guide: Guide): GuideArticle {
  return { ...guide, id, path: pathOf({ kind: 'guide', id }) }
}
