import { TOPIC_PAGE_IDS, type TopicPageId } from '../../../contract/routes/paths.ts'
import { pathOf } from '../../pageNames.ts'
import { CHANGE_HISTORY } from './changeHistory.ts'
import type { LandingPage, Topic } from './landingPage.ts'
import { OPEN_API } from './openApi.ts'
import { PUBLIC_LINK } from './publicLink.ts'
import { SHARING } from './sharing.ts'
import { SPEC_MANAGEMENT } from './specManagement.ts'
import { TEMPLATE } from './template.ts'
import { WRITING } from './writing.ts'

export type { LandingPage }

export const LANDING_PAGES_BY_ID: Readonly<Record<TopicPageId, LandingPage>> = {
  'api-document-writing': at('api-document-writing', WRITING),
  'api-document-sharing': at('api-document-sharing', SHARING),
  'api-spec-management': at('api-spec-management', SPEC_MANAGEMENT),
  'api-document-template': at('api-document-template', TEMPLATE),
  'swagger-openapi-docs': at('swagger-openapi-docs', OPEN_API),
  'api-change-history': at('api-change-history', CHANGE_HISTORY),
  'api-public-link': at('api-public-link', PUBLIC_LINK),
}

export const LANDING_PAGES = TOPIC_PAGE_IDS.map((id) => LANDING_PAGES_BY_ID[id])

function at(id: TopicPageId, topic: Topic): LandingPage {
  return { ...topic, id, path: pathOf({ kind: 'topic', id }) }
}
